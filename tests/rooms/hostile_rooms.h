#pragma once

#include <memory>
#include <string_view>

/// Throws any bytes at the room service, with real clients in its rooms, or at a client. A crash, a logged error, an
/// honest member who loses its place in the town, or an object that outlasts its room is a finding.
class HostileRooms {
public:
    HostileRooms();
    ~HostileRooms();

    /// The first line is "room peers" or "room service"; false if it is neither. Pieces follow, each a byte that says
    /// who sends it or gets it, a byte with its length, and a batch.
    bool Try(std::string_view bytes);

private:
    struct Theatre;

    std::unique_ptr<Theatre> theatre;
};
