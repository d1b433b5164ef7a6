"""The hero, his gear and the monsters: drawings, bones and movements."""
