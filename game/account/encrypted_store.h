#pragma once

#include "engine/record/json.h"
#include "game/game.h"

#include <filesystem>

// Records in enciphered files of the data folder. What opens them lies on the device too, so this keeps out the
// curious, not the determined. Everything here throws a `DataError` if its file cannot be read or written, and then
// leaves the file as it was. Only the first save into a damaged one begins a new file, and keeps the old one beside it.

namespace game {

/// Texts by key in one file, which is read and written at each call.
class EncryptedFile {
public:
    EncryptedFile(std::string_view name, std::string secret);

    std::optional<std::string> Get(const std::string& key) const;
    /// None takes the entry away.
    void Set(const std::string& key, std::optional<std::string> text) const;

    /// All its entries, as JSON.
    std::string Deciphered() const;

    const std::filesystem::path path;

private:
    using Entries = std::map<std::string, std::string>;

    Entries EntriesIn(const std::string& json) const { return FromJson<Entries>(json, path.filename()); }
    /// None if the file is damaged, or was written with another secret.
    std::optional<std::string> DecipheredIfSound() const;
    void PutAside() const;

    std::string secret;
};

/// For local caches that are not meant to be read or edited.
class CryptoSaveLoadUtil {
public:
    template <class T>
    static void SaveObject(std::string_view key, const T& object)
    {
        Setting().Set(EntryOf(key), ToJson(object));
    }

    template <class T>
    static std::optional<T> LoadObject(std::string_view key)
    {
        const std::optional<std::string> json = Setting().Get(EntryOf(key));
        return json ? std::optional(FromJson<T>(*json, std::string(key), UnknownKeys::Skip)) : std::nullopt;
    }

    static void DeleteObject(std::string_view key) { Setting().Set(EntryOf(key), std::nullopt); }

    /// The file, with this device's secret.
    static EncryptedFile Setting();

private:
    static std::string EntryOf(std::string_view key);
};

/// A few numbers that can be put aside and fetched back as one.
struct AutoSave {
    double gold = 1;
    double dia = 2;
    int stage = 0;
    FIELDS(gold, dia, stage)

    void Save() const;
    /// Whatever was not saved keeps its value.
    void Load();
    static std::string GetJson();
    static void ResetData();
};

} // namespace game
