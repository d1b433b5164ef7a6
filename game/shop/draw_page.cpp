/*
 * The shop's draw tab shows the player's draw level, sells draws from four crates and gives bonus
 * boxes for watching ads. Refresh rebuilds every figure from the player's data, on activation and
 * on two events, so the tab keeps no copy that could go stale. A press takes a claim guard, checks
 * the menu lock and passes the guard on to a background task, which asks the server and opens the
 * popup. A second component pages through the odds of each level.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/list_view.h"
#include "game/account/rewarded_video.h"
#include "game/core/audio_manager.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/draw_offers.h"
#include "game/data/items.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/network_manager.h"
#include "game/shop/gacha_popup.h"
#include "game/shop/shop_rules.h"
#include "game/ui/help_text.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

struct DrawKind {
    std::string_view code;
    MenuLock lock;
    std::optional<TutorialType> tutorialStep; ///< Orora count for an event mission instead.
};

/// In the order of the layout's crates.
constexpr std::array<DrawKind, 4> DrawKinds{{
    {"weapon", MenuLock::GACHA_WEAPON, TutorialType::TUTORIAL_WEAPON_GACHA},
    {"armor", MenuLock::GACHA_ARMOR, TutorialType::TUTORIAL_ARMOR_GACHA},
    {"hat", MenuLock::GACHA_HAT, TutorialType::TUTORIAL_HAT_GACHA},
    {"orora", MenuLock::GACHA_ORORA},
}};

/// Of the draw levels, from 1.
constexpr std::array Grades{"D", "C", "B", "A", "S", "SS", "L"};
// ShowLevel wraps around by this, so a grade added above also adds a page.
constexpr int LevelCount = Grades.size();

constexpr std::string_view BonusInfo[] = {
    "광고 시청에 대한 보상으로 일정 수량의 무기, 머리파츠, 바디파츠 장비가 랜덤하게 지급됩니다.",
    "",
    "1단계 : 광고 1회차 시청 => 장비 5개",
    "2단계 : 광고 2회차 시청 => 장비 10개",
    "3단계 : 광고 3회차 시청 => 장비 20개",
    "4단계 : 광고 4회차 시청 => 장비 30개",
    "5단계 : 광고 5회차 시청 => 장비 30개",
    "",
    "*뽑기 확률은 모든 상자에 동일하게 적용됩니다.",
    "*보너스상자는 매일 자정에 초기화됩니다.",
};

constexpr std::string_view ForceInfo[] = {
    "- 포스 뽑기 시 3,000회 경험치가 채워지면 1개의 전설 등급이 보장됩니다.",
    "",
    "ex) 뽑기 3,000회 -> 3,001회에 전설 등급 보장",
    "",
    "[포스 확률표]",
    "일반: 59.9%",
    "고급: 30%",
    "희귀: 9%",
    "영웅: 1%",
    "전설: 0.1%",
};

void ShowInfo(Text title, std::span<const std::string_view> lines)
{
    UIManager::Instance()->ShowTooltip(std::move(title), TrLines(lines), {}, true);
}

DrawProgress OwnProgress()
{
    return DrawProgress::Of(*TableManager::Instance(), DataManager::Instance()->account.draw);
}

SpriteName GradeIcon(int level)
{
    // Level 1 gives "StoreGrade_D" and level 7 "StoreGrade_L"; at() throws for a level outside 1
    // to 7.
    return {"AtlasShop", fmt::format("StoreGrade_{}", Grades.at(level - 1))};
}

bool AreBonusBoxesUsedUp()
{
    // The count is that of boxes already taken, so it equals the size once the last one is gone.
    return DataManager::Instance()->adrand.count >= std::ssize(BonusBoxItems);
}

/// The odds of each draw level, one level a page.
class DrawOdds : public UIBase {
public:
    /// Counted from 1, and around at both ends.
    void ShowLevel(int shown)
    {
        PlaySound(Sfx::Click);
        RegisterPopup();
        // The level is moved to a count from 0, wrapped and moved back. Going left from 1 asks for
        // 0, which gives (0 - 1 + 7) % 7 + 1 = 7; going right from 7 asks for 8 and gives 1.
        // Without the added LevelCount, 0 would stay 0, as the remainder of a negative number is
        // negative.
        level = (shown - 1 + LevelCount) % LevelCount + 1;
        title->SetText(Tr("보급상자 {0}등급 확률표", Grades[level - 1]));
        gradeIcon->SetSprite(GradeIcon(level));

        const auto chances = TableManager::Instance()->gachaLevelData.GetGachaLevels(level);
        // The chances are captured by value, so the rows do not depend on this call's local list.
        lines->Show<Label>(chances.size(), [chances](Label& line, int index) {
            // The three kinds have the same odds.
            const int number = GameUtil::GetItemNumber("w_" + chances[index]->type);
            const int grade = GameUtil::GetItemGrade(number);
            line.SetText(Tr("{0}{1}성 : {2}%", Tr(GameUtil::GetItemGradeName(grade)),
                            GameUtil::GetItemStarCount(number, grade), fmt::to_string(chances[index]->percent)));
            // The picture is found from the label's own object, so a row's layout needs both.
            line.Owner().Find<Image>()->SetSprite(GameUtil::GetCardImage(number));
        });
    }

    VIEWS(title, gradeIcon, lines, left, right, close)

private:
    void OnCreated() override
    {
        left->onClick.Listen(*this, [this] { ShowLevel(level - 1); });
        right->onClick.Listen(*this, [this] { ShowLevel(level + 1); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    View<Label> title;
    View<Image> gradeIcon;
    View<ListView> lines;
    View<Button> left;
    View<Button> right;
    View<Button> close;
    int level = 1;
};

/// The shop's first tab: the draw level, the four crates and the bonus box. It stands on the shop's root, as it has
/// something to say when the shop closes.
class DrawTab : public Component {
public:
    VIEWS(levelView, oddsBtn, odds, crate, ororaGauge, forceInfo, bonus)

private:
    struct LevelView {
        View<Image> gradeIcon;
        View<Gauge> gauge;
        View<Label> ratioTxt;
        VIEWS(gradeIcon, gauge, ratioTxt)
    };

    struct Crate {
        View<Button> normal;
        View<Button> advanced;
        VIEWS(normal, advanced)

        /// Each button with what it draws at once.
        std::array<std::pair<View<Button>, int>, 2> Offers() const
        {
            return {{{normal, IntDefine::GachaCountNormal}, {advanced, IntDefine::GachaCountAdvanced}}};
        }
    };

    struct BonusBox {
        View<Label> titleTxt;
        View<Label> countTxt;
        View<Button> adsBtn;
        View<Button> bonusInfo;
        View<> usedUp;
        VIEWS(titleTxt, countTxt, adsBtn, bonusInfo, usedUp)
    };

    void OnCreated() override
    {
        // The odds open at the player's present level, worked out at the press.
        oddsBtn->onClick.Listen(*this, [this] { odds->ShowLevel(OwnProgress().level); });
        forceInfo->onClick.Listen(*this, [] { ShowInfo(Tr("포스 보급상자"), ForceInfo); });
        bonus.bonusInfo->onClick.Listen(*this, [] { ShowInfo(Tr("보너스상자"), BonusInfo); });
        bonus.adsBtn->OnBusyClick(*this, 1, [this] { GetWatchAdReward(); });
        // Events that come while the tab is hidden are missed, which OnActivated makes up for with
        // its own Refresh.
        for (const UI event : {UI::TopGoodsRefresh, UI::AdsGachaViewRefresh})
            SubscribeWhileShown(*this, event, [this] { Refresh(); });
    }

    void OnStarted() override
    {
        // Crate i sells DrawKinds[i], here and in Refresh, so the layout's crates and that array
        // must keep the same order. Kind and count are copied into each listener, as the loop
        // variables are gone by the time of a press.
        for (size_t i = 0; i < crate.size(); ++i)
            for (const auto& [button, count] : crate[i].Offers())
                button->onClick.Listen(*this, [this, kind = DrawKinds[i], count] { Draw(kind, count); });
    }

    void OnActivated() override { Refresh(); }

    /// What was drawn may be enough for an opening.
    void OnDeactivated() override
    {
        // The flag is read and cleared at once, so closing the shop again without a new attempt
        // announces nothing.
        if (std::exchange(hasTriedDraw, false) && RedDotNotificationManager::Existing())
            AnnounceOpenings(0.5);
    }

    void Refresh()
    {
        const DrawProgress progress = OwnProgress();
        levelView.gradeIcon->SetSprite(GradeIcon(progress.level));
        levelView.gauge->SetValue(progress.share);
        levelView.ratioTxt->SetText(progress.isTop ? Tr("최대등급")
                                                   : Raw(fmt::format("{} / {}", progress.draws, progress.span)));

        const DataManager& player = *DataManager::Instance();
        // The account holds the running total and the gauge shows the part since the last full
        // round: a total of exactly DrawsToBestOrora reads 0 again.
        const int ororaDraws = player.account.drawOrora % DrawsToBestOrora;
        ororaGauge->SetValue(static_cast<double>(ororaDraws) / DrawsToBestOrora);
        ororaGauge.Owner().Get<Label>()->SetText(Raw(fmt::format("{}/{}", ororaDraws, DrawsToBestOrora)));

        // The count of boxes taken is also the index of the next one: 0 taken shows step 1. With
        // all of them taken the index would be one past the end, so it stays at the last box and
        // usedUp is shown with it.
        const int step = std::clamp<int>(player.adrand.count, 0, BonusBoxItems.size() - 1);
        bonus.titleTxt->SetText(Tr("{0}단계 보너스 상자", step + 1));
        bonus.countTxt->SetText(Raw(fmt::format("x{}", BonusBoxItems[step])));
        bonus.usedUp.SetActive(AreBonusBoxesUsedUp());

        // Prices and looks are set anew here because a change in diamonds can turn a button grey
        // or back.
        for (size_t i = 0; i < crate.size(); ++i)
            for (const auto& [button, count] : crate[i].Offers())
                ShowDrawOffer(*button, DrawKinds[i].code, count);
    }

    void Draw(DrawKind kind, int count)
    {
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard || GameUtil::IsMenuLock(kind.lock, true))
            return;
        // Set before the diamonds are checked, so a draw that is refused or fails counts as an
        // attempt too.
        hasTriedDraw = true;
        PlaySound(Sfx::Click);
        // These only ask the player to try.
        if (kind.tutorialStep)
            QuestManager::AddTutorialProgressPoint(*kind.tutorialStep, 1);
        else
            QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::EQUIP_FORCE_GET, 1);
        // The task gets its own string and its own copy of the guard, as it can go on after this
        // method has returned and its locals are gone.
        InBackground(OpenGacha(std::string(kind.code), count, guard));
    }

    void GetWatchAdReward()
    {
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard || GameUtil::IsMenuLock(MenuLock::GACHA_ADS, true))
            return;
        // Tested after the guard is taken, so that no other claim is changing the count at the
        // same time.
        if (AreBonusBoxesUsedUp())
            return TellRefusal("일일참여 횟수를 초과하였습니다.");
        hasTriedDraw = true;
        InBackground(EarnBonusBox(guard));
    }

    // It is static and uses nothing of the tab, so it does not depend on the tab while the video
    // plays.
    static Task<> EarnBonusBox(ClaimGuard guard)
    {
        // Off mobile, or with adBlock on the account, the box is given without a video.
        const bool needsVideo =
            World::Current().platform.facts.IsMobile() && !GameUtil::IsTrue(DataManager::Instance()->account.adBlock);
        // When a video is needed and Watch gives false, no box is asked for and the guard goes
        // with the task.
        if (!needsVideo || co_await RewardedVideo::Instance()->Watch())
            co_await OpenAdsGacha(guard);
    }

    LevelView levelView;
    View<Button> oddsBtn;
    View<DrawOdds> odds;
    // Sized by DrawKinds, so an index that is good for one is good for the other.
    std::array<Crate, DrawKinds.size()> crate;
    View<Gauge> ororaGauge;
    View<Button> forceInfo;
    BonusBox bonus;
    bool hasTriedDraw = false;
};

} // namespace

COMPONENT(DrawOdds);
COMPONENT(DrawTab);

} // namespace game
