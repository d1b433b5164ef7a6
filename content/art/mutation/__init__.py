"""The mutation dungeon: its two bosses and their lairs, the attacks of all great bosses, grades and tiers."""
