#include "engine/asset/downloads.h"

#include "engine/asset/assets.h"
#include "engine/asset/digest.h"
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "engine/routine/routine.h"
#include "engine/store/files.h"

#include <fstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr const char* IndexFile = "kept.json";
/// It lies beside the packs while the game runs, so the next start finds it only after a crash.
constexpr const char* RunMark = "running";
constexpr double ReplySeconds = 15;
constexpr int Retries = 2;
constexpr double RetrySpacingSeconds = 1;
/// For as long a silent line, and a pack that comes to nothing, are tried again.
constexpr double PatienceSeconds = 10;
constexpr size_t MostManifestBytes = 1 << 20;

/// Nobody said anything at all, so it may be the line that is dead.
struct NoAnswer : DataError {
    using DataError::DataError;
};

/// Throws a `DataError` if the file does not come.
Task<std::string> FetchFile(std::string name, size_t mostBytes, RetryOn retryOn,
                            std::function<void(size_t)> onProgress = {})
{
    const std::string address = World::Current().platform.serviceAddress + "/packs/" + name;
    HttpReply reply =
        co_await Fetch({.address = address, .mostReplyBytes = mostBytes}, {.timeoutSeconds = ReplySeconds,
                                                                           .progressIsPatience = true,
                                                                           .retries = Retries,
                                                                           .retrySpacingSeconds = RetrySpacingSeconds,
                                                                           .retryOn = retryOn,
                                                                           .onProgress = std::move(onProgress)});
    if (reply.failure == NetFailure::Refused || reply.failure == NetFailure::TimedOut)
        throw NoAnswer("{}: {}", address, reply.reason);
    if (!reply.IsOk())
        throw DataError("{}: {}", address, reply.failure ? reply.reason : fmt::format("status {}", reply.status));
    co_return std::move(reply.body);
}

int64_t TimeOfChange(const fs::path& file)
{
    std::error_code missing;
    return fs::last_write_time(file, missing).time_since_epoch().count();
}

void RemoveIfThere(const fs::path& file)
{
    std::error_code missing;
    fs::remove(file, missing);
}

} // namespace

Downloads::Downloads() : folder(World::Current().platform.dataFolder / "packs")
{
    try {
        if (const auto index = ReadFile(folder / IndexFile))
            kept = FromJson<decltype(kept)>(*index, (folder / IndexFile).string(), UnknownKeys::Skip);
    } catch (const DataError& error) {
        LogWarning("{}", error.what());
    }
    std::erase_if(kept, [](const auto& entry) { return !entry.second.IsWellFormed(); });

    // A pack that has gone bad may have brought the game down, and would do so at each start.
    std::error_code noFolderYet;
    if (fs::exists(folder / RunMark, noFolderYet))
        for (auto& [label, pack] : kept)
            pack.checkedAt = 0;

    // A game that is killed while it writes a pack leaves megabytes that nothing names.
    for (const fs::path& file : fs::directory_iterator(folder, noFolderYet))
        if (file.filename() != IndexFile &&
            std::ranges::none_of(kept, [&](const auto& entry) { return FileOf(entry.second) == file; }))
            RemoveIfThere(file);
}

Downloads::~Downloads()
{
    LogFailureOf([this] { DropDamaged(); }, [] { return "checking the packs"; });
    RemoveIfThere(folder / RunMark);
}

Task<int64_t> Downloads::PendingBytes(Labels labels)
{
    co_await AskForManifest();
    int64_t bytes = 0;
    for (const std::string& label : labels)
        if (const PackInfo* pack = Pending(label))
            bytes += pack->size;
    co_return bytes;
}

Task<PackState> Downloads::Mount(Labels labels, std::function<void(DownloadProgress)> onProgress)
{
    std::ofstream(folder / RunMark);
    co_await DownloadNew(labels, std::move(onProgress));
    PackState worst = PackState::Current;
    for (const std::string& label : labels)
        worst = std::min(worst, MountKept(label));
    co_return worst;
}

Task<> Downloads::DownloadNew(Labels labels, std::function<void(DownloadProgress)> onProgress)
{
    DownloadProgress progress{.totalBytes = co_await PendingBytes(labels)};
    const auto report = [&](int64_t bytesOfThisPack) {
        DownloadProgress now = progress;
        now.doneBytes += bytesOfThisPack;
        if (onProgress)
            onProgress(now);
    };

    std::deque<PackInfo> queue;
    for (const std::string& label : labels)
        if (const PackInfo* pack = Pending(label))
            queue.push_back(*pack);

    std::optional<double> silentSince;
    // When each pack's answers began to be of no use, by its label. A pack that comes gives all others new time.
    std::map<std::string, std::optional<double>> uselessSince;
    for (; !queue.empty(); queue.pop_front()) {
        const PackInfo pack = queue.front();
        const std::string& label = progress.label = pack.label;
        report(0);
        const bool isAnswered = co_await Download(pack, report);
        if (isAnswered)
            silentSince.reset();
        if (!Pending(label)) {
            MountKept(label);
            progress.doneBytes += pack.size;
            uselessSince.clear();
        } else if (!isAnswered || !kept.contains(label)) {
            // The others come first: they also tell whether the whole line is dead.
            std::optional<double>& since = isAnswered ? uselessSince[label] : silentSince;
            since = since.value_or(Time().RealSeconds());
            if (trouble || Time().RealSeconds() - *since >= PatienceSeconds)
                break;
            queue.push_back(pack);
            // A host that answers is asked for the next pack at once, unless that has come to nothing before.
            if (!isAnswered || uselessSince.contains(queue[1].label))
                co_await RealSeconds(RetrySpacingSeconds);
        }
    }
    report(0);
}

bool Downloads::DropDamaged()
{
    if (CountErrors() == knownErrors || std::exchange(wasExamined, true))
        return false;
    const auto packs = kept;
    const auto countFiles = [&] {
        std::error_code unknown;
        return std::ranges::count_if(packs, [&](auto& entry) { return fs::exists(FileOf(entry.second), unknown); });
    };
    const auto filesBefore = countFiles();
    for (const auto& [label, pack] : packs) {
        kept[label].checkedAt = 0;
        Intact(label);
    }
    return countFiles() < filesBefore;
}

void Downloads::Borrow(const fs::path& packs)
{
    fs::create_directories(folder);
    const fs::path manifest = packs / "manifest.json";
    const Manifest lent = Manifest::Read(ReadFile(manifest).value_or(""), manifest.string());
    for (const PackInfo& pack : lent.packs) {
        if (const auto old = kept.find(pack.label); old != kept.end()) {
            if (old->second.sha256 == pack.sha256)
                continue;
            RemoveIfThere(FileOf(old->second));
        }
        fs::create_symlink(fs::absolute(packs / (pack.label + ".tar")), FileOf(pack));
        kept[pack.label] = {pack, TimeOfChange(FileOf(pack))};
    }
    if (!WriteFileAtomically(folder / IndexFile, ToJson(kept, 2)))
        throw DataError("{}: it cannot be written", (folder / IndexFile).string());
}

Task<> Downloads::AskForManifest()
{
    if (offered)
        co_return;
    try {
        offered = Manifest::Read(co_await FetchFile("manifest.json", MostManifestBytes, RetryOn::AnyFailure),
                                 "manifest.json");
    } catch (const DataError& error) {
        LogWarning("{}", error.what());
    }
}

Task<bool> Downloads::Download(PackInfo pack, std::function<void(size_t)> onProgress)
{
    trouble.reset();
    try {
        Keep(pack, co_await FetchFile(pack.label + ".tar", pack.size, RetryOn::BreakOff, std::move(onProgress)));
    } catch (const NoAnswer& error) {
        LogWarning("{}", error.what());
        co_return false;
    } catch (const DataError& error) {
        LogWarning("{}", error.what());
    }
    co_return true;
}

const PackInfo* Downloads::Pending(const std::string& label)
{
    const PackInfo* pack = offered ? offered->Find(label) : nullptr;
    const Kept* have = Intact(label);
    return pack && have && have->sha256 == pack->sha256 ? nullptr : pack;
}

/// A file that has not been touched since its last check is not read again: that is what makes a second start quick.
const Downloads::Kept* Downloads::Intact(const std::string& label)
{
    const auto found = kept.find(label);
    if (found == kept.end())
        return nullptr;
    Kept& pack = found->second;
    const int64_t changed = TimeOfChange(FileOf(pack));
    if (changed == pack.checkedAt)
        return &pack;
    const std::optional<std::string> bytes = ReadFile(FileOf(pack));
    if (!bytes || Sha256Hex(*bytes) != pack.sha256) {
        LogWarning("{}: damaged or gone", FileOf(pack).string());
        // One that only cannot be opened now, as when too many files are open, may be sound.
        if (bytes)
            RemoveIfThere(FileOf(pack));
        kept.erase(found);
        return nullptr;
    }
    pack.checkedAt = changed;
    return &pack;
}

/// The new file stands beside the old one until the index names it. Hashing and writing hold up one frame of the
/// download screen; for packs of hundreds of megabytes they should move to a thread.
void Downloads::Keep(const PackInfo& pack, std::string_view bytes)
{
    if (Sha256Hex(bytes) != pack.sha256)
        throw DataError("pack {}: its hash is not the one that was announced", pack.label);

    std::optional<fs::path> leftOver = FileOf(pack);
    const ScopeGuard tidy([&] { leftOver ? RemoveIfThere(*leftOver) : void(); });
    if (!WriteFileAtomically(FileOf(pack), bytes)) {
        std::error_code unknown;
        const bool isFull = fs::space(folder, unknown).available < bytes.size();
        trouble = isFull ? StorageTrouble::Full : StorageTrouble::Unwritable;
        throw DataError("pack {}: it cannot be kept", pack.label);
    }
    const Pack readable(FileOf(pack));

    const Kept old = std::exchange(kept[pack.label], {pack, TimeOfChange(FileOf(pack))});
    const bool isIndexed = WriteFileAtomically(folder / IndexFile, ToJson(kept, 2));
    const bool replacesOld = isIndexed && old.IsWellFormed() && old.sha256 != pack.sha256;
    leftOver = replacesOld ? std::optional(FileOf(old)) : std::nullopt;
}

PackState Downloads::MountKept(const std::string& label)
{
    const Kept* pack = Intact(label);
    if (!pack)
        return PackState::Missing;
    try {
        if (mountedHashes[label] != pack->sha256)
            Service<Assets>().Mount(FileOf(*pack));
        mountedHashes[label] = pack->sha256;
    } catch (const DataError& error) {
        LogWarning("{}", error.what());
        kept.erase(label);
        return PackState::Missing;
    }
    return offered && offered->Find(label) && !Pending(label) ? PackState::Current : PackState::LastGood;
}

fs::path Downloads::FileOf(const PackInfo& pack) const
{
    return folder / fmt::format("{}.{}.tar", pack.label, pack.sha256);
}

} // namespace engine
