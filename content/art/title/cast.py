"""The hero and the monsters, posed and enlarged for the title."""

from atlas import Drawing

from ..figures import hero, hero_moves, monsters
from ..figures.rig import Move
from ..figures.shapes import join
from ..scenery.pen import at, centered

ON_GUARD = hero_moves.stance(lean=5, nod=-5, arm=-74, blade=36, free=34, far=-20, near=24, wind=52)
# Figures are enlarged partly with their outlines and partly without, or those would be too heavy.
OUTLINE_GROWTH = 0.62


def enlarged(art, size):
    zoom = size**OUTLINE_GROWTH
    return at(0, 0, art.scaled(size / zoom).svg(), scale=zoom)


def posed_hero(pose, face):
    worn = hero.skins()["default"].slots
    worn = worn | {"face": worn["face"][face]}
    bones = {name: rest for name, *rest in hero.BONES}

    def placed(art, bone):
        while bone:
            move, (bone, (x, y), turn) = pose.get(bone, Move()), bones[bone]
            art = art.turned(-turn - move.turn).at(x + move.x, -y - move.y)
        return art

    return join(placed(worn[slot], bone) for slot, bone in hero.SLOTS)


def agent(size):
    return enlarged(posed_hero(ON_GUARD, "keen").mirrored(), size)


def photo():
    return Drawing(200, 224, at(100, 116, enlarged(hero.portrait(), 1.42)))


def monster(number, size):
    return enlarged(monsters.standing(monsters.MONSTERS[number - 1]), size)


def boss(number, size):
    return enlarged(monsters.standing(monsters.BOSSES[number - 1]), size)


def flier(number, size, turn):
    return centered(300, 260, at(0, 70, at(0, 0, monster(number, size), turn=turn)))
