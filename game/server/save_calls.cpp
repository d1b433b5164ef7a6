/*
 * Turns what happens in the game into saves and hands them to PendingSaves. Changed records and
 * money go through SendItems as a Change, and single values of the account through SendFact as a
 * form with a type. Records have to be changed before the Change is sent, as it only names lists
 * whose contents are packed later. A caller gets the result of the first attempt; what must wait
 * for the server's consent goes in a follow-up.
 */
#include "game/core/amount_text.h"
#include "game/core/constants.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/presets.h"
#include "game/data/quest_manager.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/table_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/time_away.h"
#include "game/server/transport.h"

namespace game {
namespace {

Task<Reply<>> SendItems(Change change, bool isShowingIndicator)
{
    const BusyIndicator busy(isShowingIndicator ? Indicator::AtOnce : Indicator::Never);
    co_return co_await PendingSaves::Instance()->Send(change);
}

/// How many tens of floors lie below the best one, if it is the first of its own ten.
std::optional<int64_t> Milestone(std::string_view dungeon)
{
    // With ten floors to a slot, a best floor of 21 gives 2, while 20 and 22 give nothing. Floor 1
    // gives 0, which still counts as a milestone because callers test the optional and not the
    // number.
    const DBData::Dungeon* record = DataManager::Instance()->dungeonList.Find(dungeon);
    return record && record->maxStage % IntDefine::FloorsPerSlot == 1
               ? std::optional(record->maxStage / IntDefine::FloorsPerSlot)
               : std::nullopt;
}

/// The slot goes in the same save as the floor that earns it: in a later one it could be lost for good.
void OpenEarnedSlots(Change& change, const SaveOptions& options)
{
    DataManager& player = *DataManager::Instance();
    const std::optional<int64_t> building = options.isDungeonBuilding ? Milestone("building") : std::nullopt;
    const std::optional<int64_t> prison = options.isDungeonPrison ? Milestone("prison") : std::nullopt;
    if (building)
        InitJobReplaceData(player, *building);
    // The prison's index is one lower than the building's: a best floor of 21 passes 1 here and 2
    // above. Both kinds of slot are saved with the Job list.
    if (prison)
        InitAuthorityReplaceData(player, *TableManager::Instance(), *prison - 1);
    if (building || prison)
        change.lists.insert(Upload::Job);
}

enum class Waiting { IsReplaced, IsSentToo };

Task<Reply<>> SendFact(std::string type, std::string tag, Form fields, PendingSaves::FollowUp followUp = {},
                       Waiting older = Waiting::IsReplaced)
{
    fields.insert(fields.begin(), {"type", type});
    // PendingSaves merges waiting entries by name, so using the type as the name lets a newer fact
    // push out the older. An empty name is never merged, and each such fact is posted.
    const std::string name = older == Waiting::IsReplaced ? type : "";
    co_return co_await PendingSaves::Instance()->SendFact(name, fields, tag, followUp);
}

/// Every score is sent, as an older one may be the better.
Task<Reply<>> SendScore(std::string type, std::string tag, std::string key, double score,
                        PendingSaves::FollowUp followUp = {})
{
    return SendFact(type, tag, {{key, Ciphers().Encrypt(GameUtil::GetThousandCommaText(score))}}, followUp,
                    Waiting::IsSentToo);
}

} // namespace

Task<Reply<>> NetworkBehaviour::SaveItemProc(Change change, SaveOptions options)
{
    OpenEarnedSlots(change, options);
    if (options.hasAwakenUpgrade)
        change.log = fmt::format("awaken_{}", DataManager::Instance()->goods.awakenCoin);
    return SendItems(change, options.isShowingIndicator);
}

Task<Reply<>> NetworkBehaviour::SaveOfflineReward(Change change, bool isShowingIndicator)
{
    SettleTimeAway();
    change.lists.insert(Upload::Book);
    change.log = "offline";
    return SendItems(change, isShowingIndicator);
}

Task<Reply<>> NetworkBehaviour::SaveDungeon(DungeonType type, bool withMoney)
{
    Change change{{Upload::Dungeon}, withMoney, NameOf(type)};
    if (type == DungeonType::Building)
        OpenEarnedSlots(change, {.isDungeonBuilding = true});
    else
        change.lists.insert(Upload::QuestToday);
    return SendItems(change, false);
}

Task<Reply<>> NetworkBehaviour::SaveConfig(DBData::ConfigData row)
{
    // The row has to be in the player's records first, because the save packs the whole Config
    // list from them and never sees the row.
    MergeConfigRow(*DataManager::Instance(), row);
    return Save(Upload::Config, false);
}

Task<Reply<>> NetworkBehaviour::Save(Upload list, bool withMoney, bool isShowingIndicator)
{
    const std::string tag = list == Upload::EventQuest ? "save_event_quest_today" : "";
    return SendItems({.lists = {list}, .money = withMoney, .tag = tag}, isShowingIndicator);
}

Task<Reply<>> NetworkBehaviour::SavedStage(std::string tag)
{
    const GameData::Account& account = DataManager::Instance()->account;
    // The form holds the stages of this moment, unlike a list, which is packed when it is posted.
    // A later call replaces it if it is still waiting.
    return SendFact(
        "stage_update", tag,
        {{"stage", std::to_string(account.stage)}, {"maxstage", Ciphers().Encrypt(std::to_string(account.maxStage))}});
}

Task<Reply<>> NetworkBehaviour::SavedJobPage(int jobPage)
{
    // Not with the reply, which could put this page back after the player has chosen the next.
    DataManager::Instance()->account.jobPage = jobPage;
    StorePreset(PresetKind::Job, {}, jobPage);
    DataManager::Attr().Refresh();
    // If pages 2 and 3 are chosen while another save is under way, only 3 is sent after it.
    return SendFact("jobpage_update", "save_job_page", {{"jobpage", std::to_string(jobPage)}});
}

Task<Reply<>> NetworkBehaviour::SavedRaid(double score)
{
    return SendScore("maxraid_update", "saved_stage", "maxraid", score);
}

Task<Reply<>> NetworkBehaviour::SaveInfiniteDefense(std::optional<int64_t> kills)
{
    // The server decides which score is the best. If its max is not a number, the known best
    // stays, but the time is taken over all the same.
    const auto takeBest = [](const DBData::BaseData& reply) {
        GameData::Account& account = DataManager::Instance()->account;
        if (const std::optional<int> best = ParseNumber<int>(reply.max))
            account.maxDefense = *best;
        account.defenseTime = reply.sTime;
    };
    // Without kills the known best is sent again, and the reply still brings the server's max and
    // time.
    const int64_t score = kills.value_or(DataManager::Instance()->account.maxDefense);
    return SendScore("defense_update", "save_infinite_defense", "maxdefense", static_cast<double>(score), takeBest);
}

Task<Reply<>> NetworkBehaviour::SaveStartGame()
{
    return SendFact("startgame_update", "saved_startgame", {{"startgame", "Y"}});
}

Task<Reply<>> NetworkBehaviour::SavePetOpen()
{
    // The flag and the guide's progress wait for the server's reply, which may come only after
    // several attempts. The follow-up captures nothing, so it can outlive the screen that asked.
    return SendFact("pet_open_update", "", {{"pet_open", "Y"}}, [](const DBData::BaseData&) {
        DataManager::Instance()->account.petOpen = "Y";
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_OPENING_PET, 1);
    });
}

} // namespace game
