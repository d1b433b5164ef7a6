/*
 * Drives the whole program by typed commands and checks what the player reads, and what stays on
 * disk, when his account's file or folder is damaged, too new, blocked, full or read-only. A test
 * usually starts the program, registers, ends it, spoils something and starts it again; the
 * program has to end first, so that it no longer holds the database. SmallDisk reuses the same
 * fixture with a tiny file system in place of the folder, and skips itself where it may not mount
 * one.
 */
#include "backend/schema.h"
#include "engine/store/files.h"
#include "game/data/data_manager.h"
#include "game/startup/boot.h"
#include "game/ui/red_dots.h"
#include "tests/support/driven.h"
#include "tests/support/test_services.h"
#include "tests/support/wire_client.h"

#include <sys/mount.h>

#include <fstream>

using namespace game;
using namespace testing;
namespace fs = std::filesystem;

namespace {

/// What the player hears when his account cannot be stored.
struct Storage : Test {
    /// The services start with it, as they do when the program does.
    driver::Driver& Start()
    {
        program.reset();
        return program.emplace(game::Boot, home.path);
    }

    void Play(std::initializer_list<std::string_view> commands)
    {
        for (const std::string_view command : commands)
            program->Do(command);
    }

    void Register() { Play({"until nickname 6", "type NickName Hunter7", "tap Confirm", "until Touch 1"}); }

    std::string Told(std::string_view part)
    {
        program->Do(fmt::format("until \"{}\" 6", part));
        return program->Do("read Message");
    }

    // Members are built in this order and destroyed in reverse: the two paths derive from the home
    // folder, and the program ends before that folder goes.
    TemporaryFolder home;
    const fs::path folder = home.path / "services";
    const fs::path database = folder / "services.sqlite";
    std::optional<driver::Driver> program;
};

void Overwrite(const fs::path& file, std::streamoff place, size_t bytes)
{
    // Opening for both reading and writing doesn't truncate, so the file keeps its length as long
    // as the bytes lie within it.
    std::fstream(file, std::ios::binary | std::ios::in | std::ios::out).seekp(place) << std::string(bytes, '?');
}

/// The file itself stays sound.
void BreakRecords(const fs::path& file)
{
    constexpr std::string_view Member = "maxstage";
    const std::string bytes = *ReadFile(file);
    // The byte ahead of the name goes too: with the name at 500, the bytes 499 to 507 become
    // question marks. The search runs on a copy read beforehand, so the overwriting can't disturb
    // it.
    for (size_t at = bytes.find(Member); at != std::string::npos; at = bytes.find(Member, at + 1))
        Overwrite(file, at - 1, Member.size() + 1);
}

/// One flag of everybody's armor becomes a number.
void BreakArmor(const fs::path& file)
{
    backend::Database(file, backend::Schema)
        .Run("INSERT OR REPLACE INTO lists SELECT id, 'armor', x'9181a375736505' FROM players");
}

TEST_F(Storage, ADamagedAccountIsSetAsideOnlyWhenThePlayerAgrees)
{
    // An earlier one could be another account, and keeps its name.
    const std::pair<const char*, std::function<void()>> damages[] = {
        {".broken", [&] { fs::resize_file(database, fs::file_size(database) / 2); }},
        {".broken2", [&] { Overwrite(database, 0, 100); }},
        {".broken3", [&] { Overwrite(database, 3 * 4096, 4096); }},
        {".broken4", [&] { BreakRecords(database); }},
        {".broken5", [&] { BreakArmor(database); }},
    };
    // The rounds share one home folder, so the files set aside pile up and the suffixes must come
    // in this order. A round first declines, which must quit and leave the file byte for byte the
    // same, and then agrees, which must move it aside unchanged.
    for (const auto& [suffix, damage] : damages) {
        SCOPED_TRACE(suffix);
        Start();
        Register();
        RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Skill);
        program.reset();
        damage();
        const auto damaged = ReadFile(database);

        Start();
        // The pattern has to match the entire message, so the question must stand before the
        // folder and nothing may follow the path.
        EXPECT_THAT(Told("is damaged"), MatchesRegex("(.|\n)*new account\\?\nFolder: " + folder.string()))
            << "a long path must not hide the question";
        Play({"tap Cancel"});
        ASSERT_TRUE(program->HasQuit());
        EXPECT_TRUE(ReadFile(database) == damaged);

        Play({"restart", "until \"is damaged\" 6", "tap Ok", "until nickname 6"});
        EXPECT_FALSE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Skill)) << "the old account's";
        EXPECT_TRUE(ReadFile(database.string() + suffix) == damaged);
    }
}

TEST_F(Storage, ADamagedAccountBesideASoundOneIsNamedAtTheSignInAndStays)
{
    Start();
    Register();
    program.reset();
    BreakArmor(database);
    // This copy must come after BreakArmor, which adds its bad row for the players there at that
    // moment. The second player therefore has a record but no damaged list, and the file now holds
    // one account of each sort.
    backend::Database(database, backend::Schema)
        .Run("INSERT INTO players SELECT NULL, 'google', 'another', record FROM players");

    Start();
    EXPECT_THAT(Told("is damaged"), HasSubstr(folder.string()));
    Play({"tap Ok", "run 3"});
    EXPECT_THAT(Told("is damaged"), HasSubstr(folder.string()));
    EXPECT_FALSE(fs::exists(database.string() + ".broken"));
}

TEST(SharedStorage, ServesOthersThoughItsOnlyPlayerIsDamaged)
{
    TestServices server;
    WireClient(server.services).LogIn();
    BreakArmor(server.serverFolder.path / "services.sqlite");
    // The same file gets two answers: opening it reports the damage, while the examination finds
    // nothing to object to, and a second guest can still log in.
    EXPECT_EQ(server.services.OpenStorage(false), StorageTrouble::Damaged);
    EXPECT_EQ(server.services.ExamineStorage(), std::nullopt);
    EXPECT_EQ(WireClient(server.services).LogIn("guest-2").status, "SUCESS");
}

TEST_F(Storage, AnAccountFromANewerVersionIsLeftAsItIs)
{
    Start();
    Register();
    program.reset();
    backend::Database(database, backend::Schema).Run("PRAGMA user_version = 1000");
    // Read after the version was raised, so the comparison at the end covers whatever the program
    // itself writes.
    const auto newer = ReadFile(database);

    Start();
    EXPECT_THAT(Told("Please update"), HasSubstr(folder.string()));
    Play({"tap Ok"});
    EXPECT_THAT(Told("Please update"), HasSubstr(folder.string()));
    Play({"tap Cancel"});
    EXPECT_TRUE(program->HasQuit());
    EXPECT_TRUE(ReadFile(database) == newer);
}

TEST_F(Storage, AFolderThatCannotBeWrittenIsNamedAndTriedAgain)
{
    std::ofstream(folder) << "in the way";
    Start();
    EXPECT_THAT(Told("can't be written"), HasSubstr(folder.string()));
    // The first Ok comes while the plain file still blocks the folder, the second after it is
    // gone, and then registration must work without a restart.
    Play({"tap Ok", "run 0.5", "read Message"});
    fs::remove(folder);
    Play({"tap Ok"});
    Register();
}

/// One of 1 MB that is mounted in place of a folder.
struct SmallDisk : Storage {
    void SetUp() override
    {
        // The order matters: the packs are located first, then the thread gets its own mounts, and
        // these are made private so that later ones don't spread to the rest of the system.
        PacksBesideProgram(); // From the new name space the program's own file can't be found any more.
        // In a name space of this thread's own, so that nothing is left behind.
        if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0)
            GTEST_SKIP() << "only root may mount a disk";
        Mount(folder);
    }

    void TearDown() override
    {
        // A file system with open files can't be unmounted, so the program ends first. After a
        // skipped SetUp the list is empty and nothing is unmounted.
        program.reset();
        for (const fs::path& place : mounted)
            umount(place.c_str());
    }

    void Mount(const fs::path& place)
    {
        fs::create_directory(place);
        ASSERT_EQ(mount("none", place.c_str(), "tmpfs", 0, "size=1m"), 0);
        mounted.push_back(place);
    }

    void Fill()
    {
        // The flush sends each block to the disk at once, so the loop ends at the first write that
        // finds no room.
        std::ofstream stream(ballast);
        while (stream << std::string(4096, '?') << std::flush)
            ;
    }

    const fs::path ballast = folder / "ballast";
    std::vector<fs::path> mounted;
};

TEST_F(SmallDisk, AFullOneIsNamedAtTheStart)
{
    Fill();
    Start();
    EXPECT_THAT(Told("disk is full"), HasSubstr(folder.string()));
    fs::remove(ballast);
    Play({"tap Ok"});
    Register();
}

TEST_F(SmallDisk, OneThatFillsDuringPlayIsNamedAndCostsNothing)
{
    Start();
    Play({"language English", "go BattleScene", "run 2"});
    Fill();
    // Changed while nothing can be stored, so the value lives in memory until the ballast is gone.
    // After the restart it can be read back only if a later save succeeded.
    DataManager::Instance()->goods.diamond = 777;
    Play({"run 60"});
    EXPECT_THAT(Told("disk is full"), HasSubstr(folder.string()));
    Play({"tap PopupSystem/Ok", "run 30"});
    EXPECT_FALSE(program->HasQuit());

    fs::remove(ballast);
    Play({"run 60", "restart", "go BattleScene"});
    EXPECT_EQ(DataManager::Instance()->goods.diamond, 777);
}

TEST_F(SmallDisk, AFullOneElsewhereIsNamedByTheServicesAddress)
{
    Start();
    // Without a service folder to name, the message has to fall back on the server's address.
    program->Game().platform.serviceFolder.clear();
    Play({"until nickname 6"});
    Fill();
    Play({"type NickName Hunter7", "tap Confirm"});
    EXPECT_THAT(Told("disk is full"), HasSubstr("Server address: http://"));
}

TEST_F(SmallDisk, OneThatMayOnlyBeReadIsNamed)
{
    Start();
    Register();
    // The system refuses to make a mount read-only while a file on it is open for writing, so the
    // program must be gone by then.
    program.reset();
    mount("none", folder.c_str(), nullptr, MS_REMOUNT | MS_RDONLY, nullptr);
    Start();
    EXPECT_THAT(Told("can't be written"), HasSubstr(folder.string()));
}

TEST_F(SmallDisk, WithoutRoomForThePacksIsNamedToo)
{
    Mount(home.path / "packs");
    Start();
    EXPECT_THAT(Told("disk is full"), HasSubstr(home.path.string()));
    Play({"tap Ok"});
    EXPECT_TRUE(program->HasQuit());
}

} // namespace
