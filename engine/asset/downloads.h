#pragma once

#include "engine/app/platform.h"
#include "engine/asset/manifest.h"
#include "engine/base/log.h"
#include "engine/routine/task.h"

#include <filesystem>
#include <functional>

namespace engine {

/// From worst to best.
enum class PackState {
    Missing,
    LastGood, ///< The server's could not be had; the one from before is mounted.
    Current,
};

struct DownloadProgress {
    int64_t doneBytes = 0;
    int64_t totalBytes = 0;
    std::string label; ///< Of the pack that is being downloaded.

    float Share() const { return totalBytes > 0 ? static_cast<float>(doneBytes) / totalBytes : 1; }
};

/// The service that fetches packs by their labels, keeps them in the data folder and mounts them.
class Downloads {
public:
    using Labels = std::vector<std::string>;

    Downloads();
    ~Downloads();

    /// How much `Mount` would download.
    Task<int64_t> PendingBytes(Labels labels);
    /// Downloads what is new, mounts the best there is of each label, and gives the worst of their states. A pack that
    /// doesn't come is asked for again after the others. The download ends early if one without an older copy can't be
    /// kept or is asked for in vain for ten seconds, or if nobody answers for so long.
    Task<PackState> Mount(Labels labels, std::function<void(DownloadProgress)> onProgress = {});
    /// After the first error of this run, checks every pack anew: bytes can go bad while their file's date stays. Says
    /// whether any had to be thrown away, which the next start then downloads. The end of the run asks, too.
    bool DropDamaged();
    /// Keeps links to the packs of this folder as if they had been downloaded, which spares a driven run a second.
    void Borrow(const std::filesystem::path& packs);

    std::optional<StorageTrouble> trouble; ///< Why the last pack that was downloaded could not be kept.

private:
    struct Kept : PackInfo {
        int64_t checkedAt = 0; ///< The file's time of change when its hash was last found right.
        FIELDS(Base<PackInfo>(this), checkedAt)
    };

    Task<> AskForManifest();
    Task<> DownloadNew(Labels labels, std::function<void(DownloadProgress)> onProgress);
    /// Says whether there was any answer, be it a useless one.
    Task<bool> Download(PackInfo pack, std::function<void(size_t)> onProgress);
    /// The server's pack, unless that is the one that is kept.
    const PackInfo* Pending(const std::string& label);
    const Kept* Intact(const std::string& label);
    void Keep(const PackInfo& pack, std::string_view bytes);
    PackState MountKept(const std::string& label);
    std::filesystem::path FileOf(const PackInfo& pack) const;

    std::filesystem::path folder;
    std::optional<Manifest> offered;
    std::map<std::string, Kept> kept;
    std::map<std::string, std::string> mountedHashes;
    int knownErrors = CountErrors();
    bool wasExamined = false;
};

} // namespace engine
