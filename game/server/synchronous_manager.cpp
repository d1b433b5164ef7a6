#include "game/server/synchronous_manager.h"

#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/server_errors.h"
#include "game/server/time_away.h"
#include "game/ui/quit_notice.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr int IntervalNetworkSeconds = 60;
/// Long enough for any save that will succeed soon, and for a double click not to count as a second request.
constexpr double QuitPatienceSeconds = 5;
constexpr double RestartPatienceSeconds = 10;

enum Turn { QuestTurn, DropTurn, BookTurn, IdleTurn, TurnCount };
constexpr int TownTurn = DropTurn;

const Change Quests{{Upload::Quest, Upload::QuestToday, Upload::EventQuest, Upload::DayPass}, true};
const Change Book{{Upload::Book}};
const Change TownQuests{{Upload::QuestToday}};

/// What counts towards goals, by the `List` that tells when one is reached.
constexpr std::pair<List, Upload> CountedLists[] = {
    {List::Tutorial, Upload::Tutorial}, {List::Quest, Upload::QuestToday}, {List::EventQuest, Upload::EventQuest}};

constexpr std::pair<GoodsType, Upload> DropLists[] = {
    {GoodsType::Weapon, Upload::Weapon}, {GoodsType::Hat, Upload::Hat}, {GoodsType::Armor, Upload::Armor}};

/// From here on it is `PendingSaves` that remembers them, so what drops while the save is out is not forgotten.
Change TakeDrops()
{
    DataManager& data = *DataManager::Instance();
    Change drops;
    for (const auto& [kind, list] : DropLists)
        if (data.GetDropGoodsType(kind)) {
            data.SetDropGoodsType(kind, false);
            drops.lists.insert({list, Upload::Costume});
        }
    return drops;
}

PendingSaves::FollowUp UnlessAsleep(void (*show)())
{
    return [show](const DBData::BaseData&) {
        if (!Service<SleepState>().sleepMode)
            show();
    };
}

} // namespace

void SynchronousManager::OnCreated()
{
    World::Current().onCloseRequest = [this] { ApplicationQuit(); };
    UIManager::Instance()->onMoveIntro = [] { Instance()->SaveAndRestart(); };
    DataManager::Instance()->bookRegistered.Listen(
        *this, [] { PendingSaves::Instance()->SendQuietly({{Upload::Book, Upload::Quest}, true}); });
    // Some goals can be reached only once, so what reaches them must not arrive without them.
    Subscribe(*this, QuestMilestone::GuideStepCompleted,
              [] { PendingSaves::Instance()->SendSoon({{Upload::Tutorial}}); });
    for (const auto& [counted, list] : CountedLists)
        Subscribe<bool>(*this, counted, [list](bool isReached) {
            if (isReached)
                PendingSaves::Instance()->Add({{list}});
        });
    Start(SynchronizationSchedule(), Step::RealTime);
}

void SynchronousManager::OnDestroyed()
{
    World::Current().onCloseRequest = nullptr;
}

void SynchronousManager::Tick()
{
    // The schedule of the next scene doesn't send what was won in this one.
    const GameManager& game = *GameManager::Instance();
    const std::optional<SceneType> left = std::exchange(lastScene, game.sceneType);
    if (left && left != game.sceneType && left != SceneType::TitleScene && game.isInitUserData)
        SynchronizationSave(true);
}

bool SynchronousManager::IsValid() const
{
    return !World::Current().HowItEnded() && NetworkManager::API().IsLogin() && GameManager::Instance()->isInitUserData;
}

Routine SynchronousManager::SynchronizationSchedule()
{
    while (true) {
        // Nothing is gained during a pause.
        for (int seconds = 0; seconds < IntervalNetworkSeconds; seconds += !World::Current().IsPaused())
            co_await RealSeconds(1);
        if (!IsValid())
            continue;
        SynchronizationSave(false);
        if (!Service<SleepState>().sleepMode)
            RedDotNotificationManager::Instance()->StartSynchronousRedDotCheck();
    }
}

Saving SynchronousManager::SynchronizationSave(bool isAllSync)
{
    PendingSaves& saves = *PendingSaves::Instance();
    if (!saves.savedGoods)
        return saves.Flush();
    if (!isAllSync)
        return SaveNextPart();

    Change everything = TakeDrops();
    everything.withAllElse = true;
    // Something goes out in any case, as the time away counts from the last save.
    everything.lists.insert(Upload::QuestToday);
    return saves.SendQuietly(everything);
}

Saving SynchronousManager::SaveNextPart()
{
    PendingSaves& saves = *PendingSaves::Instance();
    auto [part, followUp] = TakeNextPart();
    // Steps are counted in every scene, and long before it is their turn to be claimed and saved.
    if (saves.IsUnsaved(Upload::Tutorial))
        part.lists.insert(Upload::Tutorial);
    return part.IsEmpty() ? saves.Flush() : saves.SendQuietly(part, followUp);
}

std::pair<Change, PendingSaves::FollowUp> SynchronousManager::TakeNextPart()
{
    const bool isTown = GameManager::Instance()->IsTownScene();
    if (!isTown && !GameManager::Instance()->IsBattleScene())
        return {};

    const int turn = networkSyncIndex;
    networkSyncIndex = turn == (isTown ? TownTurn : BookTurn) ? 0 : (turn + 1) % TurnCount;
    if (isTown)
        return {turn == TownTurn ? TownQuests : Change(), {}};
    switch (turn) {
    case QuestTurn:
        return {Quests, UnlessAsleep([] {
                    Publish(UI::TopGoodsRefresh);
                    Publish(List::PassInDay);
                })};
    case DropTurn:
        return {TakeDrops(), UnlessAsleep([] {
                    DataManager::Attr().Refresh(); // New gear may raise them.
                    RedDotNotificationManager::Instance()->StartSynchronousRedDotOpeningCheck();
                })};
    case BookTurn: return {Book, {}};
    default: return {};
    }
}

void SynchronousManager::OnPaused(bool isPaused)
{
    if (isPaused) {
        returning.Stop();
        BeginAbsence();
        if (IsValid())
            sleepCheckWanted(false);
        IsValid() ? SynchronizationSave(true) : PendingSaves::Instance()->Flush();
        return;
    }

    AudioManager::Instance()->DeviceReset();
    if (IsAbsent())
        returning.Restart(OfferOfflineReward());
    if (!IsValid())
        return;
    DataManager::Attr().Refresh(); // The pause has saved the gear that had dropped, without counting it.
    RestartSleepCountdown();
    if (GameManager::Instance()->IsBattleScene())
        sleepCheckWanted(true);
}

Routine SynchronousManager::OfferOfflineReward()
{
    const Ticks backSince = Time().real;
    while (!co_await NetworkManager::API().LoadUser()) {
        if (PendingSaves::Instance()->IsSealed())
            co_return;
        co_await RealSeconds(IntervalNetworkSeconds);
    }
    EndAbsence(backSince);
    PendingSaves::Instance()->Flush();

    co_await Until([] { return GameManager::Instance()->isUILoadComplete; });
    if (UnpaidTimeAway() > TimeSpan(0) && !DataManager::Instance()->account.nick.empty())
        returnedFromAway(UnpaidTimeAway());
}

Task<bool> SynchronousManager::SaveEverything()
{
    if (!co_await SynchronizationSave(true))
        co_return false;
    // The reply may have led to another save, and a fact may have failed beside it.
    PendingSaves& saves = *PendingSaves::Instance();
    const Reply<> rest = co_await saves.Flush();
    // A fact that the server has refused twice would not arrive for waiting longer.
    co_return rest || (!rest.Error().EndsGame() && saves.WaitingItems().IsEmpty());
}

void SynchronousManager::SaveAndRestart()
{
    restarting.StartUnlessRunning(RestartGameAsync());
}

Routine SynchronousManager::RestartGameAsync()
{
    const auto end = [this] { World::Current().End(IsQuitting() ? Ending::Quit : Ending::Restart); };
    CallLater("give up saving", RestartPatienceSeconds, end, Step::RealTime);
    co_await SaveEverything();
    end();
}

void SynchronousManager::ApplicationQuit()
{
    if (!IsQuitting())
        quitting.Restart(QuitGameAsync());
    else if (Time().RealSeconds() - quittingSince >= QuitPatienceSeconds)
        World::Current().End(Ending::Quit);
}

Routine SynchronousManager::QuitGameAsync()
{
    quittingSince = Time().RealSeconds();
    const RoutineHandle notice = Start(ShowQuitNotice(QuitPatienceSeconds), Step::RealTime);
    const ScopeGuard endNotice([&] { notice.Stop(); });
    const bool quitsAnyway = hasQuitFailed || IsGameEndingOnError() || PendingSaves::Instance()->IsSealed();
    hasQuitFailed = !co_await SaveEverything();
    if (!hasQuitFailed || quitsAnyway)
        World::Current().End(Ending::Quit);
}

} // namespace game
