/*
 * Checks on a real disk that a folder can be locked, that files are replaced whole and that
 * settings survive being written, damaged and read again. A SettingsStore has written its values
 * by the time it is destroyed, so tests let one store go before they open the next on the same
 * path. Faults are judged by the lines in LoggedErrors and by what is left in the folder.
 */
#include "engine/store/files.h"
#include "engine/store/folder_lock.h"
#include "engine/store/settings.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

#include <csignal>
#include <sys/wait.h>
#include <thread>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct StoreTest : WorldTest {
    // The fixture does not create the folder "new", so the lock and the writer have to make it
    // themselves.
    const std::filesystem::path file = folder.path / "new" / "options.json";
};

TEST_F(StoreTest, AFolderHasOneHolderAtATime)
{
    // Held in an optional so that reset() can release it in the middle of the test. The other
    // locks are temporaries that end with their line.
    std::optional<FolderLock> first(std::in_place, file.parent_path());
    EXPECT_FALSE(first->IsHeldByAnother());
    EXPECT_TRUE(FolderLock(file.parent_path()).IsHeldByAnother());
    first.reset();
    EXPECT_FALSE(FolderLock(file.parent_path()).IsHeldByAnother());
}

TEST_F(StoreTest, ValuesComeBackExactlyAndOnlyTheOwnerCanReadThem)
{
    {
        // The inner block destroys this store before the next one reads the file. JSON has no
        // infinity, so "endless" comes back as the largest double, and a number too large for the
        // type asked for is cut to that type's limit. A flag is not turned into a number.
        SettingsStore store(file);
        store.Set("long", std::numeric_limits<int64_t>::max());
        store.Set("float", double{0.1f});
        store.Set("endless", std::numeric_limits<double>::infinity());
        store.Set("empty", "");
        store.Set("flag", true);
    }
    const SettingsStore store(file);
    EXPECT_EQ(store.Get<int64_t>("long"), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(store.Get<int>("long"), std::numeric_limits<int>::max());
    EXPECT_EQ(store.Get<float>("float"), 0.1f);
    EXPECT_EQ(store.Get<double>("endless"), std::numeric_limits<double>::max());
    EXPECT_EQ(store.Get<std::string>("empty"), "");
    EXPECT_EQ(store.Get<std::string>("absent"), std::nullopt);
    EXPECT_EQ(store.Get<int>("flag"), std::nullopt);

    using std::filesystem::perms;
    EXPECT_EQ(status(file).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(StoreTest, AChangeReachesTheDiskByItself)
{
    MainSettings().Set("volume", 0.5);
    EXPECT_FALSE(PlainSettings().Has("volume"));
    // Each try gives the write 10 ms of real time, for the world's steps alone may pass faster
    // than the disk works. No store is destroyed here, so the file must appear without that.
    EXPECT_TRUE(RunUntil([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return ReadFile(folder.path / "settings.json").has_value();
    }));
}

TEST_F(StoreTest, ABrokenFileIsNamedAndSetAside)
{
    ASSERT_TRUE(WriteFileAtomically(file, "{\n\"volume\": 0.5,\n\"langu"));
    const LoggedErrors errors;
    EXPECT_FALSE(SettingsStore(file).Has("volume"));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("options.json: parse error at line 3")));
    EXPECT_TRUE(ReadFile(file.string() + ".broken"));
}

TEST_F(StoreTest, ABrokenFileIsNotQuotedInTheLog)
{
    // Parsers like to quote the text they stumbled over, and here that text is a login. One error
    // is still expected, but without the value.
    ASSERT_TRUE(WriteFileAtomically(file, R"({"guest": "the-whole-login)"));
    const LoggedErrors errors;
    EXPECT_FALSE(SettingsStore(file).Has("guest"));
    EXPECT_THAT(errors.lines, ElementsAre(testing::Not(HasSubstr("the-whole-login"))));
}

TEST_F(StoreTest, WhatCannotBeReadIsSetAsideToo)
{
    // A folder in the file's place makes reading fail without any parse error. It has to be moved
    // away, or the new settings could not take that path.
    std::filesystem::create_directories(file);
    const LoggedErrors errors;
    SettingsStore(file).Set("volume", 0.5);
    EXPECT_THAT(errors.lines, ElementsAre("options.json: cannot be read"));
    EXPECT_EQ(SettingsStore(file).Get<double>("volume"), 0.5);
}

TEST_F(StoreTest, AWriterThatIsKilledLeavesAWholeFile)
{
    // The versions differ in both letter and length, so a file that is cut short or mixed equals
    // neither.
    const std::array versions{std::string(200'000, 'a'), std::string(300'000, 'b')};
    ASSERT_TRUE(WriteFileAtomically(file, versions[0]));
    for (int round = 1; round <= 20; ++round) {
        const pid_t writer = fork();
        if (writer == 0)
            for (size_t i = 0;; ++i)
                std::ignore = WriteFileAtomically(file, versions[i % 2]);
        // The waits grow from 0.7 ms to 14 ms, so that the kill falls on different moments of a
        // write.
        std::this_thread::sleep_for(std::chrono::microseconds(700 * round));
        kill(writer, SIGKILL);
        // Waits until the writer is really gone, so that nothing changes the file while it is
        // read.
        waitpid(writer, nullptr, 0);
        EXPECT_EQ(std::ranges::count(versions, ReadFile(file)), 1);
    }
}

} // namespace
