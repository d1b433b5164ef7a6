#pragma once

#include "backend/request.h"
#include "backend/switches.h"

#include <filesystem>

namespace backend {

/// Serves what a client reads before it signs in: the app configuration, the localization file and the packs.
class FileHost {
public:
    explicit FileHost(std::filesystem::path packs) : packs(std::move(packs)) {}

    Response Get(std::string_view path, const Switches& switches);

private:
    std::string AppConfig(const Switches& switches);
    std::optional<std::string> Localization(const Switches& switches) const;
    Response PackFile(std::string_view name) const;

    std::filesystem::path packs;
    std::optional<std::string> builtinTextsVersion;
};

} // namespace backend
