#pragma once

#include "engine/record/record.h"

namespace engine {

struct PackInfo {
    std::string label;
    int64_t size = 0;
    std::string sha256;
    FIELDS(label, size, sha256)

    /// Label and hash become parts of file names, so nothing else is let in.
    bool IsWellFormed() const;
};

/// The list of the packs that a server offers.
struct Manifest {
    int format = 0;
    std::vector<PackInfo> packs;
    FIELDS(format, LenientRows(packs))

    /// Throws a `DataError` if it is broken or of a format that this program does not know. A pack that cannot be
    /// taken is left out: it may be meant for a later version.
    static Manifest Read(std::string_view json, const std::string& source);

    const PackInfo* Find(std::string_view label) const;
};

} // namespace engine
