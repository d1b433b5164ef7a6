/*
 * Fills a console with commands that try out the enciphered store and the AutoSave, and shows what
 * came of them through Tell. The AutoSave commands share one object, numbers: Change alters it in
 * memory only, while Save and Load move it to and from storage. Two further commands read the
 * store's file when it is cut short and with a wrong secret.
 */
#include "engine/store/files.h"
#include "gallery/exhibits/console.h"
#include "game/account/encrypted_store.h"

namespace gallery {
namespace {

using Store = game::CryptoSaveLoadUtil;

/// Keeps texts in the enciphered store, and three numbers in an `AutoSave`.
class StoreConsole : public Console {
    void OnStarted() override
    {
        Add("SaveObject", {{}, "key", "text"}, [this](Given given) {
            Store::SaveObject(given.text1, given.text2);
            Tell("saved");
        });
        Add("LoadObject", {{}, "key"},
            [this](Given given) { Tell(Store::LoadObject<std::string>(given.text1).value_or("nothing")); });
        Add("DeleteObject", {{}, "key"}, [this](Given given) {
            Store::DeleteObject(given.text1);
            Tell("deleted");
        });
        Add("LoadDamagedFile", [this] { LoadDamagedFile(); });
        Add("LoadWithAnotherSecret", [this] {
            Tell(game::EncryptedFile(Store::Setting().path.filename().string(), "another secret").Deciphered());
        });

        Add("AutoSave::Change", [this] {
            // The present numbers are offered as JSON to edit, and the answer replaces the whole
            // object, not single fields.
            Ask({.text1 = ToJson(numbers)}, [this](Given given) {
                numbers = FromJson<game::AutoSave>(given.text1, "the numbers");
                Tell(ToJson(numbers));
            });
        });
        Add("AutoSave::Save", [this] {
            numbers.Save();
            Tell("saved");
        });
        Add("AutoSave::Load", [this] {
            numbers.Load();
            Tell(ToJson(numbers));
        });
        Add("AutoSave::GetJson", [this] { Tell(game::AutoSave::GetJson()); });
        // A static call, so numbers keeps its values in memory, and AutoSave::Save can write them
        // again.
        Add("AutoSave::ResetData", [this] {
            game::AutoSave::ResetData();
            Tell("deleted");
        });
    }

    /// The file loses its end only for as long as the store looks at it.
    void LoadDamagedFile()
    {
        const std::filesystem::path file = Store::Setting().path;
        const std::optional<std::string> whole = ReadFile(file);
        if (!whole)
            return Tell("nothing is stored");
        // Set up before the file is damaged, so the whole content is written back even if the load
        // throws.
        const ScopeGuard mend([&] { std::ignore = WriteFileAtomically(file, *whole); });
        // A file of 1000 bytes keeps its first 500. If that write fails, there is no damage to try
        // and the load is left out.
        if (WriteFileAtomically(file, whole->substr(0, whole->size() / 2)))
            Store::LoadObject<std::string>("key");
    }

    void Tell(const std::string& answer) { LogPanelOpen(running + "\n" + answer, true); }

    game::AutoSave numbers;
};

GALLERY_COMPONENT(StoreConsole);

} // namespace
} // namespace gallery
