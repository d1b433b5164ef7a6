/*
 * Plays whole runs of a game against a test server and checks which packs end up mounted, kept on
 * disk or still pending. Tests publish packs into the folder that the server serves, perhaps spoil
 * something, and then start a World that mounts them. Each start builds a new World on the same
 * data folder, so what one run passes to the next lies on disk. Faults injected into the server
 * outlast a run and have to be cleared before the next case.
 */
#include "engine/asset/digest.h"
#include "engine/asset/downloads.h"
#include "engine/record/json.h"
#include "engine/store/files.h"
#include "tests/support/await.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_services.h"

using namespace engine;

namespace {

/// A pack whose one file, "note.txt", holds `text`.
std::string Tar(const std::string& text)
{
    // One header block of 512 bytes, one block for the text and two empty ones that end the
    // archive make 2048. The text must therefore not exceed 512 bytes.
    std::string tar(2048, '\0');
    // The header holds the name at offset 0 and the size at 124 as eleven octal digits: "one"
    // gives 00000000003.
    tar.replace(0, 8, "note.txt").replace(124, 11, fmt::format("{:011o}", text.size()));
    return tar.replace(512, text.size(), text);
}

struct DownloadsTest : testing::Test {
    // What one run of the game saw: the bytes due before mounting, the outcome, the text it could
    // read and the last progress.
    struct Start {
        int64_t pendingBytes;
        PackState state;
        std::string note;
        // Stays -1 if no progress was ever reported, which sets that apart from a share of 0.
        float share = -1;
    };

    void Write(const std::filesystem::path& file, std::string_view bytes)
    {
        ASSERT_TRUE(WriteFileAtomically(file, bytes));
    }

    // Publishes a pack with a manifest whose size and hash fit it. The file is called ui.tar
    // whatever the label, so tests can spoil either one separately.
    void Offer(const std::string& tar, int format = 1, std::string label = "ui")
    {
        Write(offered.path / "ui.tar", tar);
        Write(offered.path / "manifest.json",
              ToJson(Manifest{format, {{label, static_cast<int64_t>(tar.size()), Sha256Hex(tar)}}}));
    }

    void OfferSeveral(const std::string& note)
    {
        Manifest manifest{1};
        for (const std::string& label : labels) {
            // The label goes into the text, so each pack has a hash of its own.
            const std::string tar = Tar(label + note);
            Write(offered.path / (label + ".tar"), tar);
            manifest.packs.push_back({label, std::ssize(tar), Sha256Hex(tar)});
        }
        Write(offered.path / "manifest.json", ToJson(manifest));
    }

    // Plays one run from boot to end and returns what it saw. The World dies with the function,
    // which also completes whatever it does at its end.
    Start StartGame(bool borrows = false)
    {
        World world({.dataFolder = data.path, .shippedPacks = PacksBesideProgram()});
        server.Connect(world);
        Downloads& downloads = world.Get<Downloads>();
        if (borrows)
            downloads.Borrow(offered.path);
        // Asked before mounting, since a successful mount would leave nothing pending.
        Start start{Await(world, downloads.PendingBytes({"ui"}))};
        start.state = Await(world, downloads.Mount({"ui"}, [&](auto progress) { start.share = progress.Share(); }));
        start.note = world.Get<Assets>().Bytes("note.txt").value_or("none");
        return start;
    }

    /// What the game tidies away at its end stays.
    void CrashGame()
    {
        // Lives outside the inner block, because the copy must survive the World.
        const TemporaryFolder left;
        {
            World world({.dataFolder = data.path, .shippedPacks = PacksBesideProgram()});
            server.Connect(world);
            Await(world, world.Get<Downloads>().Mount({"ui"}));
            // Taken while the World still lives, so it includes the files that an orderly end
            // would remove.
            copy(data.path, left.path, std::filesystem::copy_options::recursive);
        }
        // Brings back just what the orderly end has removed. Files that are still there keep their
        // content and date.
        copy(left.path, data.path,
             std::filesystem::copy_options::recursive | std::filesystem::copy_options::skip_existing);
    }

    // Lists the finished packs. A half-written one with a further suffix after ".tar" has another
    // extension and is not counted.
    std::vector<std::filesystem::path> KeptPacks() const
    {
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(data.path))
            if (entry.path().extension() == ".tar")
                files.push_back(entry.path());
        return files;
    }

    const Downloads::Labels labels{"map", "table", "ui"};
    TemporaryFolder offered;
    TemporaryFolder data;
    // Takes the path of the offered folder, so it has to be declared after it.
    TestServices server{{.packs = offered.path}};
};

TEST_F(DownloadsTest, APackIsDownloadedOnceAndAgainWhenItChanges)
{
    Offer(Tar("one"));
    const Start first = StartGame();
    EXPECT_EQ(std::tie(first.pendingBytes, first.state, first.note, first.share),
              std::tuple(2048, PackState::Current, "one", 1));

    const Start second = StartGame();
    EXPECT_EQ(std::tie(second.pendingBytes, second.state, second.note), std::tuple(0, PackState::Current, "one"));
    // The count covers both runs, so the second was served from disk.
    EXPECT_EQ(server.CountRequests("ui.tar"), 1);

    // Looks like a download that was interrupted beside the kept pack. The next run must remove it
    // along with the outdated pack.
    const std::filesystem::path halfWritten = KeptPacks().at(0).concat(".x7Qk2a");
    Write(halfWritten, "tw");
    Offer(Tar("two"));
    EXPECT_EQ(StartGame().note, "two");
    EXPECT_FALSE(exists(halfWritten));
    EXPECT_EQ(KeptPacks().size(), 1u);
}

TEST_F(DownloadsTest, ABorrowedPackIsBorrowedAnewWhenItChanges)
{
    for (const std::string note : {"one", "two"}) {
        Offer(Tar(note));
        EXPECT_EQ(StartGame(true).note, note);
        EXPECT_EQ(KeptPacks().size(), 1u);
    }
    // Borrowed packs come straight from the folder, so the server must not be asked for them even
    // after a change.
    EXPECT_EQ(server.CountRequests("ui.tar"), 0);
}

TEST_F(DownloadsTest, WhateverIsWrongWithTheNewOneTheLastGoodPackStays)
{
    // Each mishap strikes after a new pack was properly offered. The one without a tar file has a
    // fitting size and hash, so it can be recognised by its content alone. The endless one is four
    // bytes longer than the manifest says.
    const std::map<std::string, std::function<void()>> mishaps{
        {"wrong hash", [&] { Write(offered.path / "ui.tar", Tar("bad")); }},
        {"cut-off pack", [&] { Write(offered.path / "ui.tar", Tar("new").substr(0, 600)); }},
        {"endless pack", [&] { Write(offered.path / "ui.tar", Tar("new") + "more"); }},
        {"no tar file", [&] { Offer(std::string(2048, 'z')); }},
        {"cut-off manifest", [&] { Write(offered.path / "manifest.json", R"({"format": 1, "packs": [{"la)"); }},
        {"newer format", [&] { Offer(Tar("new"), 2); }},
        {"label that is a path", [&] { Offer(Tar("new"), 1, "../ui"); }},
        {"no server", [&] { server.services.Inject({backend::Fault::Fail, "", backend::Fault::Always}); }},
    };
    Offer(Tar("good"));
    StartGame();
    for (const auto& [name, strike] : mishaps) {
        // Writes pack and manifest afresh, which also repairs what the previous mishap left
        // behind.
        Offer(Tar("new"));
        strike();
        const Start start = StartGame();
        EXPECT_EQ(std::tie(start.state, start.note), std::tuple(PackState::LastGood, "good")) << name;
        EXPECT_EQ(KeptPacks().size(), 1u) << name;
        server.services.ClearFaults();
    }
}

TEST_F(DownloadsTest, APackInTroubleKeepsNoOtherAwayAndADeadLineNobodyForLong)
{
    using backend::Fault;
    // The fault is captured by value, because the returned function runs long after inject has
    // ended.
    const auto inject = [&](Fault fault) { return [this, fault] { server.services.Inject(fault); }; };
    // After the name and the mishap come the number of packs that stay pending, then the limit in
    // seconds for players without old packs and for those who have them. Where three stay pending,
    // the whole line is in trouble. The short break faults six times and then lets all three
    // through.
    const std::tuple<const char*, std::function<void()>, size_t, double, double> cases[] = {
        {"missing", inject({Fault::Refuse, "map.tar", Fault::Always, 0, "404"}), 1, 12, 1},
        {"errors only", inject({Fault::Refuse, ".tar", Fault::Always, 0, "503"}), 3, 12, 1},
        {"silent", inject({Fault::Delay, "map.tar", Fault::Always, 1e6}), 1, 50, 50},
        {"breaks off", inject({Fault::LoseReply, "map.tar", Fault::Always}), 1, 20, 3},
        {"damaged", [&] { Write(offered.path / "map.tar", Tar("bad")); }, 1, 12, 1},
        {"outgrown", [&] { Write(offered.path / "map.tar", Tar("new") + "more"); }, 1, 12, 1},
        {"dead line", inject({Fault::Delay, ".tar", Fault::Always, 1e6}), 3, 35, 35},
        {"no line", inject({Fault::Fail, ".tar", Fault::Always}), 3, 12, 12},
        {"short break", inject({Fault::Fail, ".tar", 6}), 0, 12, 8},
    };
    for (const bool hasOldPacks : {false, true}) {
        for (const auto& [name, strike, mostPending, newcomersSeconds, playersSeconds] : cases) {
            // A new folder for every case, so that old packs exist just where the case asks for
            // them.
            const TemporaryFolder home;
            const auto start = [&] {
                World world({.dataFolder = home.path, .shippedPacks = PacksBesideProgram()});
                server.Connect(world);
                Downloads& downloads = world.Get<Downloads>();
                const PackState state = Await(world, downloads.Mount(labels));
                EXPECT_LT(world.clock.RealSeconds(), hasOldPacks ? playersSeconds : newcomersSeconds) << name;
                // Every test pack has 2048 bytes, so the division turns pending bytes into a
                // number of packs.
                return std::pair(state, Await(world, downloads.PendingBytes(labels)) / std::ssize(Tar("")));
            };
            OfferSeveral("one");
            // Fetches the first set before anything goes wrong. Its result does not matter, though
            // the time limit applies to it too.
            if (hasOldPacks)
                start();
            OfferSeveral("two");
            strike();
            // With old packs to fall back on the outcome is LastGood, without them it is Missing.
            const PackState worst = hasOldPacks ? PackState::LastGood : PackState::Missing;
            EXPECT_EQ(start(), std::pair(mostPending ? worst : PackState::Current, int64_t(mostPending))) << name;
            server.services.ClearFaults();
        }
    }
}

TEST_F(DownloadsTest, WhoeverHasNoRoomForAPackIsToldBeforeHeDownloadsTheOthers)
{
    OfferSeveral("one");
    // A plain file where the folder for packs belongs makes storing impossible. One request
    // instead of three shows that the first failure stops the others.
    Write(data.path / "packs", "in the way");
    World world({.dataFolder = data.path, .shippedPacks = PacksBesideProgram()});
    server.Connect(world);
    EXPECT_EQ(Await(world, world.Get<Downloads>().Mount(labels)), PackState::Missing);
    EXPECT_TRUE(world.Get<Downloads>().trouble);
    EXPECT_EQ(server.CountRequests(".tar"), 1);
}

TEST_F(DownloadsTest, APackThatIsMeantForALaterVersionIsLeftOut)
{
    Offer(Tar("good"));
    const std::filesystem::path file = offered.path / "manifest.json";
    const std::string usual = ReadFile(file).value();
    // An unusable label, a size of 2^40 bytes, a size that is a string and an entry that is no
    // object. Two of them carry the label "ui" too, and the good entry behind them must still be
    // used.
    for (const char* odd : {R"({"label": "무기", "size": 2048})", R"({"label": "ui", "size": 1099511627776})",
                            R"({"label": "ui", "size": "2 kB"})", R"("ui")"}) {
        std::string manifest = usual;
        // Puts the odd entry first in the list, so that reading must go on after it.
        Write(file, manifest.insert(manifest.find('[') + 1, fmt::format("{},", odd)));
        const Start start = StartGame();
        EXPECT_EQ(std::tie(start.state, start.note), std::tuple(PackState::Current, "good")) << odd;
    }
    EXPECT_EQ(server.CountRequests("manifest.json"), 4) << "it is not asked for at every turn";
}

TEST_F(DownloadsTest, APackThatWasDamagedOnDiskIsNeverUsed)
{
    Offer(Tar("good"));
    StartGame();
    const std::filesystem::path file = KeptPacks().at(0);
    // "evil" is as long as "good", so the file size gives nothing away.
    Write(file, Tar("evil"));
    // Moves the date for certain, even if both writes fall within the resolution of the file
    // system's clock.
    last_write_time(file, last_write_time(file) + std::chrono::seconds(1));

    // Without a replacement from the server, the run must go without the pack rather than mount
    // the damaged one.
    server.services.Inject({backend::Fault::Refuse, "ui.tar", backend::Fault::Always});
    const Start refused = StartGame();
    server.services.ClearFaults();
    EXPECT_EQ(std::tie(refused.state, refused.note), std::tuple(PackState::Missing, "none"));
    EXPECT_EQ(StartGame().note, "good");
}

TEST_F(DownloadsTest, AnErrorOrACrashRevealsDamageOfWhichTheDateTellsNothing)
{
    // Two ways for a run to end that must make the next one distrust its packs.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"error",
         [&] {
             const LoggedErrors errors;
             World world({.dataFolder = data.path, .shippedPacks = PacksBesideProgram()});
             world.Get<Downloads>();
             LogError("note.txt cannot be read");
         }},
        {"crash", [&] { CrashGame(); }},
    };
    Offer(Tar("good"));
    StartGame();
    const std::filesystem::path file = KeptPacks().at(0);
    for (const auto& [name, end] : ends) {
        const auto date = last_write_time(file);
        Write(file, Tar("evil"));
        // Writing has changed the date, so it is put back afterwards. With size and date
        // unchanged, the next run takes the damage for the good pack.
        last_write_time(file, date);
        EXPECT_EQ(StartGame().note, "evil");
        end();
        // The bad end makes this run look at the content itself and fetch the pack anew.
        EXPECT_EQ(StartGame().note, "good") << name;
    }
}

} // namespace
