/*
 * Saves objects under keys, loads them back, and checks that the file on disk hides their text. A
 * file that can't be read must raise DataError on loading and still exist after the next save.
 * Within a test the order of steps matters, as each works on the file that the one before it left.
 */
#include "game/account/encrypted_store.h"

#include "engine/store/files.h"
#include "game/core/prefs_util.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using Store = CryptoSaveLoadUtil;
using Words = std::vector<std::string>;
using EncryptedStore = WorldTest;

TEST_F(EncryptedStore, KeepsObjectsUnreadableAndOutlastsANewDefaultSalt)
{
    // A key that was never saved gives nullopt, not an exception.
    EXPECT_EQ(Store::LoadObject<int>("best"), std::nullopt);
    Store::SaveObject("best", 1);
    Store::SaveObject("best", 2);
    Store::SaveObject("friends", Words{"Moonlight", "달빛"});
    Store::SaveObject("gone", true);
    Store::DeleteObject("gone");
    EXPECT_THAT(*ReadFile(Store::Setting().path), testing::Not(testing::HasSubstr("Moonlight")));

    // A second world over the same folder acts as the next start of the program. Its default salt
    // differs, so the loads below work only if the salt already in use was kept elsewhere, in the
    // preference that a later test overwrites.
    World later({.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()});
    Service<Assets>().AddFile("StoreSettings.json", R"({"defaultSalt": "another"})");
    EXPECT_EQ(Store::LoadObject<int>("best"), 2);
    EXPECT_EQ(Store::LoadObject<Words>("friends"), (Words{"Moonlight", "달빛"}));
    EXPECT_EQ(Store::LoadObject<bool>("gone"), std::nullopt);
}

TEST_F(EncryptedStore, ADamagedFileIsReportedAndKeptBesideTheNextThatIsSaved)
{
    const std::filesystem::path file = Store::Setting().path;
    Store::SaveObject("best", 1);
    // The file is sound here; asking for a type that doesn't fit the stored value throws as well.
    EXPECT_THROW(Store::LoadObject<Words>("best"), DataError);

    const std::string good = *ReadFile(file);
    // Loading must throw and leave the bytes alone. The next save, though of another key, then
    // starts a fresh file and moves the old one to ".broken", which holds the bytes of the latest
    // call.
    const auto isPutAside = [&](const std::string& bytes) {
        EXPECT_TRUE(WriteFileAtomically(file, bytes));
        EXPECT_THROW(Store::LoadObject<int>("best"), DataError);
        EXPECT_EQ(ReadFile(file), bytes);
        Store::SaveObject("friends", Words{"달빛"});
        EXPECT_EQ(Store::LoadObject<Words>("friends"), Words{"달빛"});
        return ReadFile(file.string() + ".broken") == bytes;
    };
    // Length 0 shows that an empty file counts as damaged, not as a store without keys.
    for (const size_t length : {0, 1, 16, 30, 60})
        EXPECT_TRUE(isPutAside(good.substr(0, length))) << length;
    for (size_t place = 0; place < good.size(); place += 5) {
        std::string damaged = good;
        // Flips a single bit, in every fifth byte, so that damage is tried from one end of the
        // file to the other.
        damaged[place] ^= 16;
        EXPECT_TRUE(isPutAside(damaged)) << place;
    }
    // With a different salt even the undamaged bytes can't be read, and they are put aside in the
    // same way.
    PrefsUtil::SetString("saved_object_salt", "another");
    EXPECT_TRUE(isPutAside(good));
}

TEST_F(EncryptedStore, AnAutoSaveComesBackUntilItIsReset)
{
    AutoSave{.gold = 0.1, .stage = 7}.Save();
    // The 99 must be overwritten by Load. Since 0.1 has no exact binary form, equal JSON also
    // shows that no digits were lost.
    AutoSave numbers{.gold = 99};
    numbers.Load();
    EXPECT_EQ(ToJson(numbers), ToJson(AutoSave{.gold = 0.1, .stage = 7}));
    EXPECT_THAT(AutoSave::GetJson(), testing::HasSubstr("stage"));

    AutoSave::ResetData();
    // After a reset Load finds nothing and leaves the members as they are, so the 5 stays.
    numbers.gold = 5;
    numbers.Load();
    EXPECT_EQ(numbers.gold, 5);
}

} // namespace
} // namespace game
