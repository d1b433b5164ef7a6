#include "engine/store/crash_note.h"

#include "engine/app/utf8.h"
#include "engine/base/log.h"
#include "engine/base/signal_stack.h"
#include "engine/store/files.h"

#include <fmt/chrono.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr const char* FileName = "crash.txt";
constexpr std::string_view Beginning = "Died of: ";
constexpr size_t MostCauseBytes = 300;
constexpr std::array FatalSignals{SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV, SIGSYS, SIGTRAP};

/// Ready before anything goes wrong, and there until the very end.
std::array<char, PATH_MAX> noteFile;
std::terminate_handler usualTerminate;

void OnFatalSignal(int signal, siginfo_t* info, void*)
{
    NoteCrash(sigdescr_np(signal));
    // It comes again when this returns, and then ends the program with the status and the core dump that it always had.
    std::signal(signal, SIG_DFL);
    syscall(SYS_rt_tgsigqueueinfo, getpid(), gettid(), signal, info);
}

void OnTerminate()
{
    try {
        if (std::current_exception())
            throw;
    } catch (const std::exception& error) {
        NoteCrash(error.what());
    } catch (...) {
        NoteCrash("an exception of an unknown type");
    }
    usualTerminate();
}

} // namespace

void NoteCrashesIn(const std::filesystem::path& folder)
{
    const std::string file = folder / FileName;
    if (file.size() >= noteFile.size())
        return LogWarning("{}: too long a path for the note of a crash", file);
    std::ranges::copy(file, noteFile.begin());

    static const SignalStack ofThisThread;
    struct sigaction handler{};
    handler.sa_sigaction = OnFatalSignal;
    handler.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (const int signal : FatalSignals) {
        struct sigaction present{};
        sigaction(signal, nullptr, &present);
        if (!(present.sa_flags & SA_SIGINFO) && present.sa_handler == SIG_DFL)
            sigaction(signal, &handler, nullptr);
    }
    usualTerminate = std::set_terminate(OnTerminate);
}

/// Called by signal handlers: it may neither allocate nor lock. When the program died is the file's own date.
void NoteCrash(std::string_view cause)
{
    // The first cause counts: an uncaught exception also ends in a signal.
    static std::atomic_flag isLeft;
    if (noteFile[0] == '\0' || isLeft.test_and_set())
        return;
    const int file = open(noteFile.data(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    for (const std::string_view part : {Beginning, cause.substr(0, MostCauseBytes)})
        std::ignore = write(file, part.data(), part.size());
    close(file);
}

void ReportLastCrash(const std::filesystem::path& folder)
{
    const std::filesystem::path file = folder / FileName;
    const std::optional<std::string> note = ReadFile(file);
    if (!note)
        return;
    std::error_code staysToBeToldAgain;
    const auto time = std::chrono::file_clock::to_sys(last_write_time(file, staysToBeToldAgain));
    remove(file, staysToBeToldAgain);

    if (!note->starts_with(Beginning))
        return LogWarning("{} is not the note of a crash, and has been removed", file.string());
    std::string cause = utf8::Repair(note->substr(Beginning.size(), MostCauseBytes));
    std::ranges::replace_if(cause, [](unsigned char letter) { return std::iscntrl(letter); }, ' ');
    LogWarning("The last run died at {:%F %T} UTC: {}", std::chrono::floor<std::chrono::seconds>(time), cause);
}

} // namespace engine
