/*
 * Brings the game's data onto the device and into memory while the title canvas shows the
 * progress. `PrepareAssets` first mounts the packs, trying again for a while if some are missing,
 * then queues every table and waits for the loader to finish. Either stage can fail, and then the
 * player reads the reason and the game quits. `ShowReady` is reached only when both have
 * succeeded.
 */
#include "game/startup/title_download.h"

#include "game/data/tables/tables.h"
#include "game/flow/load_manager.h"
#include "game/server/storage_trouble.h"
#include "game/ui/ask.h"

namespace game {
namespace {

constexpr double PatienceSeconds = 10;
constexpr double RetrySeconds = 2;

struct Bundle {
    std::string_view name;
    std::string_view title; ///< What the player is told during its download.
};

constexpr Bundle Bundles[] = {
    {"player", "캐릭터를 불러오는 중..."},
    {"monster", "몬스터를 생성하는 중..."},
    {"ui", "UI를 생성하는 중..."},
    {"map", "맵을 생성하는 중..."},
    {"vfx", "효과를 입히는 중..."},
    {"font", "텍스트를 읽어오는 중..."},
    {"skeleton", "캐릭터에 골격을 입히는 중..."},
    {"atlas", "이미지 생성하는 중..."},
    {"table", "데이터를 불러오는 중..."},
    {"sound", "사운드를 생성하는 중..."},
    {"object", "특정 객체를 생성하는 중..."},
};

std::string_view GetBundleTitle(std::string_view name)
{
    const Bundle* bundle = std::ranges::find(Bundles, name, &Bundle::name);
    // A label that is not in the table gets an empty title, so the progress still shows, without
    // words of its own.
    return bundle == std::end(Bundles) ? "" : bundle->title;
}

/// A pack that fails to come is no harm if the one from before is still there.
Task<bool> DownloadPacks(View<UICanvasTitle> canvas)
{
    const auto names = std::views::transform(Bundles, &Bundle::name);
    const Downloads::Labels packs(names.begin(), names.end());
    const auto show = [&](const DownloadProgress& progress) {
        canvas->ShowDownload(progress, GetBundleTitle(progress.label));
    };
    Downloads& downloads = Service<Downloads>();
    // Puts the total on the canvas before `Mount` begins and reports progress by itself.
    show({.totalBytes = co_await downloads.PendingBytes(packs)});

    // It is patient by itself, but not before it has heard which packs there are.
    const double begun = Time().RealSeconds();
    while (co_await downloads.Mount(packs, show) == PackState::Missing) {
        // Trouble with storage gives up at once, since waiting would not cure it. Otherwise, if
        // each `Mount` fails immediately, tries come at about 0, 2, 4, 6, 8 and 10 seconds, and
        // the last one gives up. The clock is read only after a `Mount`, so a long one is not cut
        // short.
        if (downloads.trouble || Time().RealSeconds() - begun >= PatienceSeconds)
            co_return false;
        co_await RealSeconds(RetrySeconds);
    }
    co_return true;
}

Task<> LoadTables()
{
    LoadManager& loader = *LoadManager::Instance();
    for (const std::string_view table : Tables::Names())
        loader.AddLoadAsset({AssetType::Table, std::string(table)});
    loader.AssetLoadStart(false);
    co_await Until([&] { return !loader.IsLoadProgress(); });
}

} // namespace

std::optional<Text> WhyPacksAreNotKept()
{
    const std::optional<StorageTrouble> trouble = Service<Downloads>().trouble;
    return trouble ? std::optional(WithFolder(Tr(WordsFor(*trouble)), World::Current().platform.dataFolder))
                   : std::nullopt;
}

Routine PrepareAssets(View<UICanvasTitle> canvas)
{
    // Storage trouble has its own words. With none recorded, the failure is told as a timeout.
    if (!co_await DownloadPacks(canvas))
        co_return co_await TellAndEnd(WhyPacksAreNotKept().value_or(Tr("타임아웃에러")), Ending::Quit);

    co_await LoadTables();
    // Checked only when the loader is idle, since tables may still fail before that. The message
    // names just the first one.
    if (const auto& failed = LoadManager::Instance()->failedTables; !failed.empty())
        co_return co_await TellAndEnd(Tr("게임 데이터({0})를 읽을 수 없어 게임이 종료됩니다.", failed.front()),
                                      Ending::Quit);
    canvas->ShowReady();
}

} // namespace game
