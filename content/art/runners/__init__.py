"""The places and figures of the two defenses and the supply raid."""
