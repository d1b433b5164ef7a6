/*
 * Answers a path with the app configuration, the localization file or a pack, and with not found
 * for the rest. Get picks the source: the switches may replace the configuration or the
 * localization, and otherwise the texts and their version come from the packs folder. The version
 * of the built-in texts is remembered after its first use, while the manifest and the packs are
 * read again for each request.
 */
#include "backend/file_host.h"

#include "engine/asset/manifest.h"
#include "engine/asset/pack.h"
#include "engine/record/json.h"
#include "engine/store/files.h"

namespace backend {
namespace {

constexpr std::string_view PacksPath = "/packs/";
constexpr const char* LocalizationFile = "LocalizedDataFile.json";
constexpr const char* JsonType = "application/json";
/// A client takes the entry of the highest version that is not above its own, so this one serves them all.
constexpr const char* LowestVersion = "0.0.0";

struct ConfigEntry {
    bool staging = false;
    bool stagingOnIos = false;
    std::string eventStart;
    std::string eventEnd;
    bool maintenance = false;
    std::string notice;
    std::string localized;
    // Keyed gives the JSON key where it differs from the member's name. Neither staging flag is
    // set below, so both stay false.
    FIELDS(Keyed(staging, "dq"), Keyed(stagingOnIos, "dq_ios"), Keyed(eventStart, "ev_start"),
           Keyed(eventEnd, "ev_end"), Keyed(maintenance, "inspect"), notice, localized)
};

struct Config {
    std::map<std::string, ConfigEntry> version;
    FIELDS(version)
};

struct Versioned {
    std::string version = LowestVersion;
    FIELDS(version)
};

std::string VersionOf(const std::optional<std::string>& localization)
{
    // No file counts as an empty object, whose version stays 0.0.0. The file's other keys are
    // skipped.
    return FromJson<Versioned>(localization.value_or("{}"), LocalizationFile, UnknownKeys::Skip).version;
}

Response Found(const char* contentType, std::optional<std::string> file)
{
    return file ? Response{200, contentType, std::move(*file)} : Response::NotFound();
}

} // namespace

Response FileHost::Get(std::string_view path, const Switches& switches)
{
    if (path == "/app-config.json")
        return Found(JsonType, switches.appConfig ? *switches.appConfig : AppConfig(switches));
    if (path == "/localized/LocalizedDataFile.json")
        return Found(JsonType, Localization(switches));
    // For /packs/a.tar, PackFile is asked for a.tar. A path outside the packs gives no file and so
    // ends as not found.
    return Found(path.ends_with(".json") ? JsonType : "application/x-tar",
                 path.starts_with(PacksPath) ? PackFile(path.substr(PacksPath.size())) : std::nullopt);
}

std::string FileHost::AppConfig(const Switches& switches)
{
    // The empty switches make sure that the version in the packs is remembered, not that of a
    // replacement. A changed builtin.tar shows here only in a new FileHost.
    if (!builtinTextsVersion)
        builtinTextsVersion = VersionOf(Localization({}));
    const ConfigEntry entry{.eventStart = switches.eventStart,
                            .eventEnd = switches.eventEnd,
                            .maintenance = switches.maintenance,
                            .notice = switches.notice,
                            .localized =
                                switches.localization ? VersionOf(switches.localization) : *builtinTextsVersion};
    // With 1.2.0 among the versions, the same entry stands under 0.0.0 and 1.2.0. A repeated
    // version just overwrites itself.
    Config config{{{LowestVersion, entry}}};
    for (const std::string& version : switches.versions)
        config.version[version] = entry;
    return ToJson(config);
}

std::optional<std::string> FileHost::Localization(const Switches& switches) const
{
    if (switches.localization)
        return switches.localization;
    const Pack builtin(packs / "builtin.tar");
    const auto found = builtin.files.find(LocalizationFile);
    // The result gets a string of its own, because the pack ends with this call.
    return found == builtin.files.end() ? std::nullopt : std::optional<std::string>(found->second);
}

/// Only what the manifest lists is served, and the path is made from the manifest's label, never from the request.
std::optional<std::string> FileHost::PackFile(std::string_view name) const
{
    const std::optional<std::string> manifest = ReadFile(packs / "manifest.json");
    if (!manifest || name == "manifest.json")
        return manifest;
    for (const PackInfo& pack : Manifest::Read(*manifest, "manifest.json").packs)
        if (name == pack.label + ".tar")
            return ReadFile(packs / (pack.label + ".tar"));
    return std::nullopt;
}

} // namespace backend
