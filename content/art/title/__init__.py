"""The pictures of the intro and the title."""
