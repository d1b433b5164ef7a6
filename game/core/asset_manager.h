#pragma once

#include "engine/asset/assets.h"
#include "game/core/singletons.h"

#include <any>

namespace game {

/// Lists the assets that the game has asked for by name. A load that failed is listed too, so that nobody waits for it.
class AssetManager : public Singletons<AssetManager> {
public:
    template <class T>
    std::shared_ptr<const T> LoadNow(const std::string& name)
    {
        if (!IsLoadedAssetInfo(name))
            listed.emplace(name, Load<T>(name));
        return GetAssetInfo<T>(name);
    }

    bool IsLoadedAssetInfo(std::string_view name) const { return listed.contains(name); }

    /// None if it is not listed, has failed, or is of another kind.
    template <class T>
    std::shared_ptr<const T> GetAssetInfo(std::string_view name) const
    {
        const auto found = listed.find(name);
        const auto* asset = found == listed.end() ? nullptr : std::any_cast<std::shared_ptr<const T>>(&found->second);
        return asset ? *asset : nullptr;
    }

    /// So that the next `LoadNow` tries again, for one that has failed. As below, whoever holds an asset keeps it.
    void ResourceRelease(const std::string& name) { listed.erase(name); }
    void DeleteAllObject() { listed.clear(); }

    /// For an object or a file that is called after an asset with a path in its name.
    static std::string ReplaceAssetName(std::string name)
    {
        std::ranges::replace(name, '/', '_');
        return name;
    }

private:
    std::map<std::string, std::any, std::less<>> listed;
};

} // namespace game
