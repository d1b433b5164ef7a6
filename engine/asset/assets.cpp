/*
 * Keeps a table from file names to bytes, filled from mounted packs and single added files, and a
 * cache of the assets built from them. Both sources pass through Offer, where the latest file of a
 * name wins. The table holds views, not copies, so the packs and added strings behind it must stay
 * in place.
 */
#include "engine/asset/assets.h"

namespace engine {
namespace {

constexpr int FramesBetweenForgetting = 15;

} // namespace

Assets::Assets()
{
    Mount(World::Current().platform.shippedPacks / "builtin.tar");
    // Files are decoded once, and seldom read again.
    World::Current().RunAt(Phase::Input, [this] {
        // Phases don't run while the World is paused, so neither does this.
        if (Time().frame % FramesBetweenForgetting == 0)
            std::ranges::for_each(packs, &Pack::Forget);
    });
}

void Assets::Mount(const std::filesystem::path& pack)
{
    for (const auto& [file, bytes] : packs.emplace_back(pack).files)
        Offer(file, bytes);
}

void Assets::MountAllShipped()
{
    for (const auto& entry : std::filesystem::directory_iterator(World::Current().platform.shippedPacks))
        if (entry.path().extension() == ".tar" && entry.path().stem() != "builtin")
            Mount(entry.path());
}

void Assets::AddFile(std::string file, std::string bytes)
{
    // A deque doesn't move its elements when it grows at the end; in a vector, views of short
    // strings would break.
    Offer(file, addedFiles.emplace_back(std::move(bytes)));
}

void Assets::Offer(const std::string& file, std::string_view bytes)
{
    files[file] = bytes;
    // The next load builds from the new bytes, while those who hold the old asset keep it.
    loaded.erase(file);
}

std::optional<std::string_view> Assets::Bytes(std::string_view file) const
{
    const auto found = files.find(file);
    return found == files.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> Assets::NamesEndingIn(std::string_view suffix) const
{
    std::vector<std::string> names;
    for (const auto& [file, bytes] : files)
        if (file.ends_with(suffix))
            names.push_back(file.substr(0, file.size() - suffix.size()));
    return names;
}

Assets::Loaded Assets::LoadOnce(const std::string& file, const std::function<Loaded(std::string_view)>& make)
{
    if (const auto known = loaded.find(file); known != loaded.end())
        return known->second;

    // A failure is remembered too, until a pack brings the file anew.
    Loaded asset;
    try {
        const auto bytes = Bytes(file);
        if (!bytes)
            throw DataError("{}: no mounted pack has this file", file);
        asset = make(*bytes);
    } catch (const DataError& error) {
        LogError("{}", error.what());
    } catch (const std::exception& error) {
        LogError("{}: {}", file, error.what());
    }
    return loaded[file] = asset;
}

void Assets::ReleaseUnused()
{
    // A count of 1 means just this cache holds it. Remembered failures are empty pointers with a
    // count of 0, so they stay.
    std::erase_if(loaded, [](const auto& entry) { return entry.second.use_count() == 1; });
}

} // namespace engine
