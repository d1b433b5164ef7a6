"""What the steps share that make the places of a fight together with its figures."""


def write_fight(out, sceneries, rigs):
    """Both are by name: the functions that draw the sceneries, and the figures' rigs."""
    for name, draw in sceneries.items():
        draw().write(out / "map", name)
    for name, rig in rigs.items():
        rig.write(out / "skeleton", name)
