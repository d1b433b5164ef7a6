"""Makes the raid's waiting room, its reward box and the marks of its lobby."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.raid_lobby import box, room
from art.scenery.pen import publish
from command_line import output_folder


def main(out):
    room.waiting_room().write(out / "map", "WaitingRoomScenery")
    publish(out / "atlas", "AtlasRaidLobby", box.drawings())


if __name__ == "__main__":
    main(output_folder())
