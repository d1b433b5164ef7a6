"""The town: its square, the buildings along it, and what moves there."""
