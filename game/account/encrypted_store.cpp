#include "game/account/encrypted_store.h"

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "game/core/prefs_util.h"
#include "game/server/codec.h"

#include <random>

namespace game {
namespace {

constexpr size_t IvLength = 16; ///< A file begins with its own.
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

std::string NewIv()
{
    std::random_device entropy;
    std::string iv(IvLength, '\0');
    std::ranges::generate(iv, std::ref(entropy));
    return iv;
}

/// A device keeps its first salt for good, so that a later default cannot lock it out of its file.
std::string Salt()
{
    if (!PrefsUtil::GetString(SaltKey)) {
        PrefsUtil::SetString(SaltKey, StoreSettings::Read().defaultSalt);
        MainSettings().Save();
    }
    return *PrefsUtil::GetString(SaltKey);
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
    const Entries entries = Read();
    return entries.contains(key) ? std::optional(entries.at(key)) : std::nullopt;
}

void EncryptedFile::Set(const std::string& key, std::optional<std::string> text) const
{
    Entries entries = Read();
    entries.erase(key);
    if (text)
        entries.emplace(key, std::move(*text));

    const std::string iv = NewIv();
    if (!WriteFileAtomically(path, iv + CipherOf(secret, iv).Encrypt(ToJson(entries))))
        throw DataError("{} cannot be written", path.filename().string());
}

std::string EncryptedFile::Deciphered() const
{
    if (!std::filesystem::exists(path))
        return "{}";
    try {
        const std::string bytes = ReadFile(path).value_or("");
        const size_t start = std::min(IvLength, bytes.size());
        return CipherOf(secret, bytes.substr(0, start)).Decrypt(bytes.substr(start));
    } catch (const DataError&) {
        throw DataError("{} is broken, or was written with another secret", path.filename().string());
    }
}

EncryptedFile CryptoSaveLoadUtil::File()
{
    return {"objects.dat", Salt()};
}

std::string CryptoSaveLoadUtil::EntryOf(std::string_view key)
{
    return Md5Sum(key);
}

void AutoSave::Save() const
{
    AutoSaveFile().Set(AutoSaveEntry, ToJson(*this));
}

void AutoSave::Load()
{
    AutoSave loaded = *this;
    ReadJsonText(AutoSaveFile().Get(AutoSaveEntry).value_or("{}"), Value::Of(loaded), "AutoSave", UnknownKeys::Skip);
    *this = loaded;
}

std::string AutoSave::GetJson()
{
    return AutoSaveFile().Deciphered();
}

void AutoSave::ResetData()
{
    std::filesystem::remove(AutoSaveFile().path);
}

} // namespace game
