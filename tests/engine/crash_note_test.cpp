/*
 * Lets processes die in various ways and checks what the next start says about it. Run executes a
 * program in a child process whose crash note goes to the fixture's temporary folder; Report then
 * reads that folder in the test's own process, as a new start would. A note is told once, so a
 * second Report must be empty. One test does the same with the real game, started through a shell.
 */
#include "engine/app/temporary_folder.h"
#include "engine/base/signal_stack.h"
#include "engine/desktop/desktop.h"
#include "engine/store/crash_note.h"
#include "engine/store/files.h"
#include "tests/support/log_of.h"

#include <gmock/gmock.h>

#include <csignal>
#include <thread>

using namespace engine;
using namespace testing;

namespace {

struct CrashNote : Test {
    /// In a process of its own. Gives the signal that ended it, or else less than 0 and its exit status.
    int Run(const std::function<void()>& program) const
    {
        int end = 0;
        // Runs in the parent and accepts any end, so that the caller can compare it: exit status 7
        // becomes -7, death by signal 11 becomes 11.
        const auto keep = [&](int status) {
            end = WIFSIGNALED(status) ? WTERMSIG(status) : -WEXITSTATUS(status);
            return true;
        };
        // A program that returns leaves by _Exit, which skips the cleanup that belongs to the
        // parent.
        EXPECT_EXIT((program(), std::_Exit(EXIT_SUCCESS)), keep, "");
        return end;
    }

    std::string Report() const
    {
        return LogOf([&] { ReportLastCrash(folder.path); });
    }

    const TemporaryFolder folder;
};

// Uses up the stack: at over 4096 bytes a call, 8 MB are gone within 2048 calls. The volatile
// array and the addition after the call keep it from being turned into a loop.
int Overflow(int depth)
{
    volatile char page[4096];
    page[0] = static_cast<char>(depth);
    return depth < 0 ? 0 : Overflow(depth + 1) + page[0];
}

void OverflowThread()
{
    // A handler cannot run on a stack that is full, and an alternate signal stack belongs to one
    // thread, so this thread needs its own for as long as it may overflow.
    const SignalStack own;
    Overflow(0);
}

TEST_F(CrashNote, TheNextStartTellsOnceHowTheProgramDiedWhichEndsAsItAlwaysDid)
{
    // The way to die, the end that Run should give, and how the report should finish. A line break
    // in an exception's message becomes a space, which keeps the note to one line.
    const std::tuple<std::function<void()>, int, const char*> deaths[] = {
        {[] { std::raise(SIGSEGV); }, SIGSEGV, "UTC: Segmentation fault\n"},
        {[] { Overflow(0); }, SIGSEGV, "UTC: Segmentation fault\n"},
        {[] { std::thread(OverflowThread).join(); }, SIGSEGV, "UTC: Segmentation fault\n"},
        {[] { std::thread([] { throw std::runtime_error("lost\nits way"); }).join(); }, SIGABRT, "UTC: lost its way\n"},
        {[] { std::_Exit(GiveUp("Test", "no way on")); }, -EXIT_FAILURE, "UTC: no way on\n"},
        {[] { std::raise(SIGTERM); }, SIGTERM, ""},
        {[] {}, -EXIT_SUCCESS, ""},
    };
    for (const auto& [die, end, told] : deaths) {
        EXPECT_EQ(Run([&] {
                      for (const int signal : {SIGSEGV, SIGABRT}) // The sanitizers have handlers for them.
                          std::signal(signal, SIG_DFL);
                      // Has to follow the resets above, since a handler that is already set is
                      // left in place.
                      NoteCrashesIn(folder.path);
                      die();
                  }),
                  end);
        EXPECT_THAT(Report(), EndsWith(told));
        EXPECT_EQ(Report(), "");
    }
}

TEST_F(CrashNote, AHandlerThatIsThereStays)
{
    EXPECT_EQ(Run([&] {
                  std::signal(SIGSEGV, [](int) { std::_Exit(7); });
                  NoteCrashesIn(folder.path);
                  std::raise(SIGSEGV);
              }),
              -7);
    // The program's own handler ended it with status 7, so there was nothing to note.
    EXPECT_EQ(Report(), "");
}

TEST_F(CrashNote, TheGameTellsOfItsCrashAsSoonAsItStartsAgainAndOfNothingElse)
{
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("gateward");
    // The shell prints its process number and exec then keeps it, so the signal reaches the game
    // itself. The data folder is the temporary one, shared by all three runs.
    const std::string command = fmt::format("echo $$; XDG_DATA_HOME='{}' SDL_VIDEODRIVER=dummy exec '{}' 2>&1",
                                            folder.path.string(), program.string());
    const auto logOfRunEndedBy = [&](int signal) {
        FILE* const output = popen(command.c_str(), "r");
        std::array<char, 1000> line{};
        std::fgets(line.data(), line.size(), output);
        const int process = std::atoi(line.data());
        std::string log;
        // Without a valid number no signal may be sent: kill with 0 would hit the test's own
        // process group. Reading goes on until the game closes its output.
        while (process > 0 && std::fgets(line.data(), line.size(), output)) {
            log += line.data();
            if (std::strstr(line.data(), "the first picture"))
                kill(process, signal);
        }
        pclose(output);
        return log;
    };
    const auto tellsOfCrash = HasSubstr("The last run died");
    // The first run finds no note but leaves one; the second tells of it and ends by SIGTERM,
    // which leaves none for the third.
    EXPECT_THAT(logOfRunEndedBy(SIGABRT), AllOf(HasSubstr("the first picture"), Not(tellsOfCrash)));
    EXPECT_THAT(logOfRunEndedBy(SIGTERM), AllOf(tellsOfCrash, HasSubstr("UTC: Aborted\n")));
    EXPECT_THAT(logOfRunEndedBy(SIGTERM), Not(tellsOfCrash));
}

TEST_F(CrashNote, ABrokenNoteIsNamedAndALongOneCutOff)
{
    // The length of 6 is given because the text begins with a zero byte, at which a plain literal
    // would end. Its escape sequence must not get into the log.
    for (const std::string& note : {std::string(), std::string("Died"), std::string("\0\xff\x1b[2J", 6)}) {
        ASSERT_TRUE(WriteFileAtomically(folder.path / "crash.txt", note));
        EXPECT_THAT(Report(), AllOf(HasSubstr("crash.txt is not the note of a crash"), Not(HasSubstr("[2J"))));
        EXPECT_EQ(Report(), "");
    }
    ASSERT_TRUE(WriteFileAtomically(folder.path / "crash.txt", "Died of: \x1b" + std::string(1 << 20, 'x')));
    // A note of over a megabyte must give less than 500 characters, without the escape character.
    EXPECT_THAT(Report(), AllOf(SizeIs(Lt(500)), Not(HasSubstr("\x1b"))));
}

} // namespace
