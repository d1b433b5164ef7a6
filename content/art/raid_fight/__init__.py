"""The places and enemies of the co-operative raid: a march on the head office of the monsters' firm."""
