"""AtlasStats: the pictures of the gold stats, the connector, the job and title slots, and the ability cores."""
