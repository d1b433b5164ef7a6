"""The hero and his gear: drawings, bones and movements."""
