"""What comes out of the portals. A monster is a kind (`common.py`, `bosses.py`) with a trait (`traits.py`)."""
