"""Everything drawn that is not a figure: icons, effects and maps."""
