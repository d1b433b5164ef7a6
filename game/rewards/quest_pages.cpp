#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/quest_rules.h"
#include "game/server/network_manager.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"

#include <numeric>

namespace game {
namespace {

using enum QuestLine::State;

constexpr double RowRestSeconds = 1;
constexpr int GuideTab = 2;

struct ListSpec {
    MenuLock lock; ///< Of its claims.
    List changed;
    std::string_view redDot;
};

const std::map<QuestKind, ListSpec> ListSpecs = {
    {QuestKind::Work, {MenuLock::QUEST_REWARD, List::Quest, RedDotKey::Quest}},
    {QuestKind::DailyWork, {MenuLock::QUEST_TODAY, List::Quest, RedDotKey::DailyQuest}},
    {QuestKind::DailyEvent, {MenuLock::EVENT2_SEASON_PASS_LOCK, List::EventQuest, RedDotKey::EventMission}},
    {QuestKind::Guide, {MenuLock::QUEST_TUTORIAL2, List::Guide}},
};

/// A row of any of the four lists. It bears its quest's code as its name.
class QuestItem : public Component {
public:
    void SetItemData(const QuestLine& line)
    {
        Owner().name = line.code;
        gift->Show(line.rewardType, "", Tr("{0}개", GameUtil::GetCommaFormat(line.reward)));
        titleTxt->SetText(Tr(line.title));
        multiplierTxt->SetText(Raw(fmt::format("x{}", line.times)));
        progressGauge->SetValue(static_cast<double>(line.points) / std::max(line.goal, 1));
        progressTxt->SetText(Raw(fmt::format("{}/{}", line.points, line.goal)));
        openLock.SetActive(line.isLocked);

        isClaimable = line.state == Claimable && !line.isLocked;
        receiveBtn->SetText(line.state == Claimable ? Tr("받기") : line.state == Done ? Tr("완료") : Tr("진행중"));
        receiveBtn->SetLook(isClaimable ? "buyButton" : "greyButton");
        if (line.timesToday) {
            todayReceiveCountTxt->SetText(Tr("일일 횟수 {0}/{1}", *line.timesToday, MostKillRewardsOfADay));
            todayProgressGauge->SetValue(static_cast<double>(*line.timesToday) / MostKillRewardsOfADay);
        }
    }

    VIEWS(gift, titleTxt, multiplierTxt, progressGauge, progressTxt, receiveBtn, openLock, todayReceiveCountTxt,
          todayProgressGauge)

private:
    void OnCreated() override;

    View<RewardSlot> gift;
    View<Label> titleTxt, multiplierTxt, progressTxt;
    View<Gauge> progressGauge;
    View<Button> receiveBtn;
    View<> openLock;
    OptionalView<Label> todayReceiveCountTxt;
    OptionalView<Gauge> todayProgressGauge;
    bool isClaimable = false;
};

/// The quests of one kind on the `ListView` beside it. It also keeps their red dot true while it is hidden.
class QuestAdapter : public Component {
public:
    void Receive(std::string code, bool isClaimable)
    {
        if (GameUtil::IsMenuLock(ListSpecs.at(kind).lock, true) || !isClaimable)
            return;
        const bool isPaid = Settle([&](PlayerData& player, const Tables& tables) {
            const Claim claim = ClaimQuest(player, tables, kind, code);
            if (kind == QuestKind::DailyWork && claim.refusal.empty())
                QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_COMPLETE, 1);
            return claim;
        });
        if (isPaid)
            PlaySound(Sfx::Get);
        OnChanged(true);
    }

    QuestKind kind = QuestKind::Work;
    FIELDS(kind)

private:
    void OnCreated() override
    {
        view = Owner().Get<ListView>();
        view->templateOf = [this](int index) { return LineAt(index).timesToday ? "KillQuestItem" : view->row; };
        view->Show<QuestItem>(0, [this](QuestItem& row, int index) { row.SetItemData(LineAt(index)); });
        Subscribe<bool>(*this, ListSpecs.at(kind).changed, [this](bool isReached) { OnChanged(isReached); });
        Subscribe(*this, ListSpecs.at(kind).changed, [this] { OnChanged(false); });
    }

    void OnActivated() override
    {
        OnChanged(true);
        // What is done has just been sorted to the end, but for the guide's steps, which keep their order.
        const auto isOver = [&](const QuestLine& line) { return kind == QuestKind::Guide && line.state == Done; };
        view->ScrollToItem(std::ranges::find_if_not(lines, isOver) - lines.begin());
        // A player who arrived while the event was shut has come without its missions.
        if (kind == QuestKind::DailyEvent && DataManager::Instance()->eventQuestTodayList.empty())
            loading.Restart(LoadMissions());
    }

    Routine LoadMissions()
    {
        if (co_await NetworkManager::API().LoadEventQuestToday())
            OnChanged(true);
    }

    /// Mere progress doesn't sort, so that no row moves from under the player's finger.
    void OnChanged(bool sorts)
    {
        if (const std::string_view redDot = ListSpecs.at(kind).redDot; !redDot.empty())
            RedDotNotificationManager::Instance()->Refresh(redDot);
        if (!Owner().IsActive())
            return;

        lines = QuestLines(*DataManager::Instance(), *TableManager::Instance(), kind);
        if (order.size() != lines.size()) {
            order.resize(lines.size());
            std::iota(order.begin(), order.end(), 0);
        }
        if (sorts && kind != QuestKind::Guide)
            std::ranges::stable_sort(order, {}, [this](int place) { return GroupOf(lines[place]); });
        view->SetCount(lines.size());
    }

    /// What repeats is never over for good, and so keeps its place.
    QuestLine::State GroupOf(const QuestLine& line) const
    {
        return kind == QuestKind::Work && line.state == Done ? Running : line.state;
    }

    const QuestLine& LineAt(int index) const { return lines[order[index]]; }

    View<ListView> view;
    std::vector<QuestLine> lines;
    std::vector<int> order; ///< The places in `lines`, as they are shown.
    RoutineGroup loading{this};
};

void QuestItem::OnCreated()
{
    receiveBtn->OnBusyClick(*this, RowRestSeconds,
                            [this] { Owner().FindAbove<QuestAdapter>()->Receive(Owner().name, isClaimable); });
}

/// The side page with the repeatable quests, the daily ones and the guide.
class UIElement_Quest : public UIBase {
public:
    VIEWS(tabs)

private:
    void OnCreated() override
    {
        tabs->Order({"WorkTab", "DailyTab", "GuideTab"});
        tabs->admits = [](int tab) { return tab != GuideTab || AdmitsToGuide(); };
        tabs->onChanged.Listen(*this, [](int tab) {
            CloseDetailPopups();
            if (tab == GuideTab)
                QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_LAST_NEWBIE_QUEST, 1);
        });
    }

    static bool AdmitsToGuide()
    {
        const DBData::Tutorial* last =
            DataManager::Instance()->tutorials.Find(std::string(), CodeOf(TutorialType::TUTORIAL_CONNECT));
        if (last && last->isAchieve)
            return true;
        UIManager::Instance()->ShowToast(Tr("마지막 뉴비 퀘스트 진행 후 이용 부탁드립니다."));
        return false;
    }

    View<GatedTabs> tabs;
};

/// The side page with the event's missions, whose list needs no help.
class UIElement_EventQuest : public UIBase {};

} // namespace

COMPONENT(QuestItem);
COMPONENT(QuestAdapter);
COMPONENT(UIElement_Quest);
COMPONENT(UIElement_EventQuest);

} // namespace game
