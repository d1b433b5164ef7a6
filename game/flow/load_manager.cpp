/*
 * Works through a queue of loading entries in a single routine. AssetLoadStart collects the
 * callback and starts the routine unless one is running; entries added during a run are still
 * reached, as the loop compares with the queue's present size. When the queue is done, the state
 * is reset first and the collected callbacks are called after a short delay, so that a callback
 * can start the next run.
 */
#include "game/flow/load_manager.h"

#include "engine/asset/downloads.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/core/asset_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/mode_spec.h"
#include "game/ui/loading.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// Most entries load in far less than a frame, and a scene has a hundred of them.
constexpr size_t EntriesPerFrame = 6;
constexpr double EndCallbackDelay = 0.3;

} // namespace

void LoadManager::AddLoadAsset(LoadData entry)
{
    const auto isSame = [&](const LoadData& other) {
        return other.type == entry.type && other.name == entry.name && other.dontRemove == entry.dontRemove &&
               !other.callback && !entry.callback;
    };
    // A None entry loads nothing and may lack a name. Entries stay queued until the run ends, so a
    // repeat of one that has already been loaded in this run is dropped too.
    if ((entry.type == AssetType::None || !entry.name.empty()) && std::ranges::none_of(queue, isSame))
        queue.push_back(std::move(entry));
}

void LoadManager::AssetLoadStart(bool isShowLoadingBar)
{
    UIManager::Instance()->MuteAlarms(true);
    if (isShowLoadingBar)
        ShowLoadingDisplay();
    // Moved to the list, so that a second start does not overwrite the first one's callback and a
    // later start without one does not repeat it.
    if (loadingEndCallBack)
        endCallbacks.push_back(std::exchange(loadingEndCallBack, nullptr));

    // A joining start can switch the progress reports on for the rest of the run, but never off.
    reportsProgress |= isShowLoadingBar;
    if (!std::exchange(isLoadProgress, true))
        Start(LoadingByAssetType());
}

void LoadManager::ShowLoadingDisplay()
{
    switch (CurrentMode().loadingDisplay) {
    case LoadingDisplay::SelfFilling: return ShowSimpleLoadingPanel();
    case LoadingDisplay::Progress: return TellLoadingPanel(UI::UpdateLoadingBarBasic);
    case LoadingDisplay::ShownByEntrance: return;
    }
}

Routine LoadManager::LoadingByAssetType()
{
    for (size_t done = 0; done < queue.size(); ++done) {
        // A copy, since the entry's callback or other code during a wait may add to the queue and
        // move its elements.
        const LoadData entry = queue[done];
        const bool onlyWaits = entry.type == AssetType::None || entry.type == AssetType::Sound;
        // Entries 0, 6 and 12 wait for a new frame, and so does each None or Sound entry wherever
        // it stands.
        if (onlyWaits || done % EntriesPerFrame == 0)
            co_await NextFrame();
        LogFailureOf([&] { LoadEntry(entry); }, [&] { return "loading " + entry.name; });
        // With 4 of 8 entries done this reports 0.5. If 8 more are then queued, the next report is
        // 5/16, so the value can fall.
        if (reportsProgress)
            UIManager::Instance()->LoadingProgress(static_cast<float>(done + 1) / static_cast<float>(queue.size()));
    }
    queue.clear();
    // A scene that lacks something may never open, and the next start would end up here again.
    if (Service<Downloads>().DropDamaged())
        co_return UIManager::Instance()->MoveIntro();
    isLoadProgress = reportsProgress = false;
    UIManager::Instance()->MuteAlarms(false);

    // Taken out before the wait, so that the callbacks of a run started meanwhile stay in the list
    // until that run ends.
    const auto callbacks = std::exchange(endCallbacks, {});
    co_await Seconds(EndCallbackDelay);
    for (const auto& callback : callbacks)
        callback();
}

void LoadManager::LoadEntry(const LoadData& entry)
{
    switch (entry.type) {
    case AssetType::None:
    // These leave only the switch, so their callback below is still called at its place in the
    // order.
    case AssetType::Sound: break;
    case AssetType::Scene:
        if (!IsActiveScene(entry.name))
            Service<Scene>().Load(entry.name);
        break;
    case AssetType::Character:
    case AssetType::Monster:
    case AssetType::Background:
    case AssetType::Object: AssetManager::Instance()->LoadNow<Template>(entry.name); break;
    case AssetType::Skeleton: AssetManager::Instance()->LoadNow<SkeletonData>(entry.name); break;
    case AssetType::UI:
        if (const std::optional<UIType> window = FromName<UIType>(entry.name))
            UIManager::Instance()->LoadUI(*window, entry.dontRemove);
        else
            throw DataError("there is no such kind of window");
        break;
    case AssetType::Table:
        if (!TableManager::Instance()->Load(entry.name, TableManager::MountedFiles())) {
            LogError("Failed to LoadAsync {}", entry.name);
            // A table that fails is noted, yet its callback is called and the run goes on.
            failedTables.push_back(entry.name);
        }
        break;
    }
    if (entry.callback)
        entry.callback();
}

void LoadManager::ShowSimpleLoadingPanel()
{
    TellLoadingPanel(UI::UpdateLoadingBarWaitTrueUntil);
}

void LoadManager::CloseSimpleLoadingPanel(double delay)
{
    UIManager::Instance()->CloseLoadingPanel(delay);
}

} // namespace game
