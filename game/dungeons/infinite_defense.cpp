// The infinite defense: ever stronger runners until the time is over, for a place in the day's ranking and loot bags.

#include "engine/record/json.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/core/amount_text.h"
#include "game/core/dates.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/key_popups.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/runner_arena.h"
#include "game/server/network_manager.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

const DBData::Dungeon& Record()
{
    return DungeonRecord(*DataManager::Instance(), InfiniteDefenseRecord);
}

int64_t BestKills()
{
    return static_cast<int64_t>(Record().value1);
}

void Pay(int times)
{
    SaveKeyPayment(DungeonType::InfiniteDefense,
                   PayInfiniteDefense(*DataManager::Instance(), *TableManager::Instance(), times));
}

Text LastUploadLine()
{
    const std::optional<DateTime> time = GameUtil::GetDateTimeFormat(DataManager::Instance()->account.defenseTime);
    if (!time)
        return Tr("마지막 처치 : 기록없음");
    return Tr("마지막 처치 : {0}",
              GameUtil::DateTimeText(*time).substr(std::strlen("yyyy-"), std::strlen("MM-dd HH:mm")));
}

class UIPopup_InfiniteDefenseClear : public KeyResultPopup {
public:
    void SetData(int64_t kills, int times)
    {
        Announce();
        const int bags = InfiniteDefenseBags(*TableManager::Instance()) * times;
        killCountTxt->SetText(Tr("{0}마리", GameUtil::GetCommaFormat(kills)));
        finalKillCountTxt->SetText(Tr("{0}마리", GameUtil::GetCommaFormat(BestKills())));
        rewardCountTxt->SetText(Tr("전리품 보따리 {0}개", GameUtil::GetCommaFormat(bags)));
        sweepTenBtn.SetActive(IsSweep());
    }

    VIEWS(BaseViews<KeyResultPopup>(this), killCountTxt, finalKillCountTxt, rewardCountTxt)

private:
    View<Label> killCountTxt;
    View<Label> finalKillCountTxt;
    View<Label> rewardCountTxt;
};

class UIPopup_InfiniteDefense : public KeyEntryPopup {
    void Refresh() override { ShowBestRun(Record(), Tr("처치 : {0}", BestKills()), LastUploadLine()); }

    void OnEntering() override
    {
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_INFINITE_DEFENSE_ONE_CHALLENGE, 1);
    }

    /// A sweep enters the best score in the day's ranking, and pays only when that has been done. A player who has
    /// closed the popup by then may be in another dungeon, and keeps his keys.
    Task<bool> Sweep(int times) override
    {
        if (!co_await NetworkManager::API().SaveInfiniteDefense() || !IsActive() || !HasKeys(times))
            co_return false;
        Pay(times);
        ShowPopup<UIPopup_InfiniteDefenseClear>(Spec().result, BestKills(), times);
        co_return true;
    }
};

class InfiniteDefenseArena : public RunnerArena {
    Task<> Run(bool) override
    {
        BeginWaves(Tr("무한방어"));
        const TableData::InfiniteDefenseInfo* row = TableManager::Instance()->infiniteDefenseInfoData.First();
        if (!row || row->monCount <= 0)
            throw DataError("the infinite defense has no runners");
        LogInfo("무한방어 로드 확인 InitializeSpawn :{}", ToJson(*row));

        run.StartBeside(InfiniteTimer(row->playTime));
        for (double hp = row->monHp;; hp *= row->hpRate)
            for (int runner = 0; runner < row->monCount; ++runner) {
                co_await SendRunner(hp);
                co_await Seconds(row->spawnInterval);
            }
    }

    Routine InfiniteTimer(double playTime)
    {
        co_await Animate(playTime, Ease::Linear, SetProgress);
        EndDefense();
    }

    /// The result does not wait for the score's upload, which is tried again by itself if it fails.
    void OnDefenseEnded(double) override
    {
        DataManager& player = *DataManager::Instance();
        player.account.maxDefense = std::max(player.account.maxDefense, kills);
        InBackground(NetworkManager::API().SaveInfiniteDefense(kills));
        if (HasKeys()) {
            RecordInfiniteDefense(player, *TableManager::Instance(), kills);
            Pay(1);
        }
        ShowPopup<UIPopup_InfiniteDefenseClear>(Spec().result, kills, 1);
    }
};

} // namespace

COMPONENT(UIPopup_InfiniteDefense);
COMPONENT(UIPopup_InfiniteDefenseClear);
COMPONENT(InfiniteDefenseArena);

} // namespace game
