/*
 * Stores texts by key in enciphered files. A file is a 16-byte IV in the clear, followed by the
 * enciphered MD5 sum and JSON of all entries. Get() and Set() both go through DecipheredIfSound(),
 * which treats an absent file as empty, returns none for a damaged one and throws for one it
 * cannot read. CryptoSaveLoadUtil keeps its objects in one such file under the device's salt, and
 * AutoSave keeps a single entry in another.
 */
#include "game/account/encrypted_store.h"

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "game/core/prefs_util.h"
#include "game/server/codec.h"

#include <random>

namespace game {
namespace {

constexpr size_t IvLength = 16;  ///< A file begins with its own.
constexpr size_t SumLength = 32; ///< The MD5 of the rest, in what is enciphered.
constexpr std::string_view SaltKey = "saved_object_salt";
const std::string AutoSaveEntry = "data";

struct StoreSettings {
    static constexpr const char* File = "StoreSettings.json"; ///< In the pack "builtin".

    std::string defaultSalt;
    std::string autoSavePassword;
    FIELDS(defaultSalt, autoSavePassword)

    static StoreSettings Read() { return FromJson<StoreSettings>(Service<Assets>().Bytes(File).value_or(""), File); }
};

/// Its key is the MD5 of the secret alone.
Cipher CipherOf(std::string_view secret, std::string iv)
{
    return Cipher({.iv = std::move(iv)}, secret, "");
}

// Drawn anew for each write, so that equal entries don't give equal files.
std::string NewIv()
{
    std::random_device entropy;
    std::string iv(IvLength, '\0');
    // Passed by reference because a random_device cannot be copied.
    std::ranges::generate(iv, std::ref(entropy));
    return iv;
}

/// A device keeps its first salt for good, so that a later default cannot lock it out of its file.
std::string Salt(std::string_view saltKey, std::string_view defaultSalt)
{
    // If the first run stored "A" and a later release ships "B", the key exists and "A" is
    // returned.
    if (!PrefsUtil::HasKey(saltKey)) {
        PrefsUtil::SetString(saltKey, defaultSalt);
        // Saved at once, before a file can depend on it.
        MainSettings().Save();
    }
    return PrefsUtil::GetString(saltKey, "");
}

EncryptedFile AutoSaveFile()
{
    return {"autosave.dat", StoreSettings::Read().autoSavePassword};
}

} // namespace

EncryptedFile::EncryptedFile(std::string_view name, std::string secret)
    : path(World::Current().platform.dataFolder / name), secret(std::move(secret))
{}

std::optional<std::string> EncryptedFile::Get(const std::string& key) const
{
    const Entries entries = EntriesIn(Deciphered());
    const auto found = entries.find(key);
    return found == entries.end() ? std::nullopt : std::optional(found->second);
}

void EncryptedFile::Set(const std::string& key, std::optional<std::string> text) const
{
    const std::optional<std::string> known = DecipheredIfSound();
    Entries entries = EntriesIn(known.value_or("{}"));
    // Needed before emplace(), which would leave an existing entry unchanged.
    entries.erase(key);
    if (text)
        entries.emplace(key, std::move(*text));

    // Comes before the write, which would replace the damaged file. If it cannot be moved,
    // PutAside() throws and nothing is written.
    if (!known)
        PutAside();
    const std::string json = ToJson(entries);
    const std::string iv = NewIv();
    // The sum covers the JSON alone. An empty store, "{}", is enciphered from 32 + 2 characters.
    if (!WriteFileAtomically(path, iv + CipherOf(secret, iv).Encrypt(Md5Sum({json}) + json)))
        throw DataError("{} cannot be written", path.filename().string());
}

void EncryptedFile::PutAside() const
{
    std::error_code failure;
    // Replaces a .broken file left from an earlier time.
    std::filesystem::rename(path, path.string() + ".broken", failure);
    if (failure)
        throw DataError("{} is damaged, and cannot be put aside: {}", path.filename().string(), failure.message());
    LogWarning("{0} is damaged, and kept as {0}.broken", path.filename().string());
}

std::string EncryptedFile::Deciphered() const
{
    if (std::optional<std::string> json = DecipheredIfSound())
        return *std::move(json);
    throw DataError("{} is damaged, or was written with another secret", path.filename().string());
}

std::optional<std::string> EncryptedFile::DecipheredIfSound() const
{
    if (!std::filesystem::exists(path))
        return "{}";
    const std::optional<std::string> bytes = ReadFile(path);
    // Thrown rather than returned as none: Set() would otherwise put aside a file that may be
    // sound.
    if (!bytes)
        throw DataError("{} cannot be read", path.filename().string());
    try {
        // Keeps substr() within the file. Five bytes give a start of 5 and an empty rest, where a
        // start of 16 would throw an out_of_range that the catch below doesn't take. The sum is
        // cut off with the same care.
        const size_t start = std::min(IvLength, bytes->size());
        const std::string content = CipherOf(secret, bytes->substr(0, start)).Decrypt(bytes->substr(start));
        std::string json = content.substr(std::min(SumLength, content.size()));
        if (content.starts_with(Md5Sum({json})))
            return json;
    } catch (const DataError&) {
        // It knows only of fields. Many a damaged file can even be deciphered, and only its sum is wrong.
    }
    return std::nullopt;
}

EncryptedFile CryptoSaveLoadUtil::Setting()
{
    return {"objects.dat", Salt(SaltKey, StoreSettings::Read().defaultSalt)};
}

std::string CryptoSaveLoadUtil::EntryOf(std::string_view key)
{
    // Entries are found by the sum of their key, so renaming a key in the code leaves its old
    // entry behind, unread.
    return Md5Sum({key});
}

void AutoSave::Save() const
{
    AutoSaveFile().Set(AutoSaveEntry, ToJson(*this));
}

void AutoSave::Load()
{
    // Read into a copy, so that a failure halfway leaves this object unchanged. Fields that the
    // text lacks keep the copy's values.
    AutoSave loaded = *this;
    ReadJsonText(AutoSaveFile().Get(AutoSaveEntry).value_or("{}"), Value::Of(loaded), "AutoSave", UnknownKeys::Skip);
    *this = loaded;
}

std::string AutoSave::GetJson()
{
    // This is the whole map of entries, so the record is a JSON text inside it, under "data".
    return AutoSaveFile().Deciphered();
}

void AutoSave::ResetData()
{
    const std::filesystem::path file = AutoSaveFile().path;
    std::error_code failure;
    // A file that isn't there is no failure, so resetting twice does no harm.
    std::filesystem::remove(file, failure);
    if (failure)
        throw DataError("{} cannot be removed: {}", file.filename().string(), failure.message());
}

} // namespace game
