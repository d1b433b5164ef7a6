#pragma once

#include "engine/app/world.h"
#include "engine/asset/pack.h"
#include "engine/base/log.h"

#include <deque>

namespace engine {

/// The files of all mounted packs by name, and what has been loaded from them.
/// A kind of asset is a class with a `static constexpr std::string_view Suffix` (".skeleton.json") and a constructor
/// from its name and its file's bytes, which throws a `DataError` if they are broken.
class Assets {
public:
    /// Mounts the pack "builtin", which comes with the program.
    Assets();

    /// Its files hide earlier ones of the same name. Throws a `DataError` if the pack is broken.
    void Mount(const std::filesystem::path& pack);
    /// Every pack as it was built, with no download: for tools and tests.
    void MountAllShipped();
    /// A file that comes from no pack.
    void AddFile(std::string file, std::string bytes);

    /// They stay valid as long as the World lives.
    std::optional<std::string_view> Bytes(std::string_view file) const;
    /// The names, without the suffix, of all files that end in it; sorted.
    std::vector<std::string> NamesEndingIn(std::string_view suffix) const;

    template <class T>
    bool Has(std::string_view name) const
    {
        return Bytes(std::string(name).append(T::Suffix)).has_value();
    }

    /// Loaded once and then shared. A missing or broken file is an error and gives none.
    template <class T>
    std::shared_ptr<const T> Load(std::string_view name)
    {
        const auto make = [&](std::string_view bytes) { return std::make_shared<const T>(name, bytes); };
        return std::static_pointer_cast<const T>(LoadOnce(std::string(name).append(T::Suffix), make));
    }

    /// Frees what nobody else holds.
    void ReleaseUnused();

private:
    using Loaded = std::shared_ptr<const void>;

    Loaded LoadOnce(const std::string& file, const std::function<Loaded(std::string_view)>& make);
    void Offer(const std::string& file, std::string_view bytes);

    std::deque<Pack> packs;
    std::deque<std::string> addedFiles;
    std::map<std::string, std::string_view, std::less<>> files;
    std::map<std::string, Loaded, std::less<>> loaded;
};

template <class T>
std::shared_ptr<const T> Load(std::string_view name)
{
    return Service<Assets>().Load<T>(name);
}

} // namespace engine
