/*
 * Fills the popup with the player's name, rank, currencies and combat stats. Open writes the
 * account data and currencies once, shows the stats already at hand and then asks for a refresh,
 * whose callback shows them again. FiguresOf turns the stats into pairs of caption and text, and
 * ShowStats lays these into the rows by position.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "game/core/amount_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/growth/appraisal_rules.h"
#include "game/ui/goods_icons.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

// The order sets the places on screen, and the length sets the size of `holding`.
// Currency::Rewarded must know each code, as Open dereferences its result.
constexpr std::string_view ShownCurrencies[] = {
    "gold",        "dia",         "soul_stone",     "link_coin", "buff_coin", "event2_coin",
    "honor_coin",  "awaken_coin", "artifact3_coin", "chip_coin", "raid_coin", "moon_stone",
    "magic_stone", "roul_key",    "dun_key",        "mileage",
};

std::string Amount(double value)
{
    return GameUtil::GetCommaFormat(value);
}

std::string Bonus(double percent)
{
    return Amount(percent) + "%";
}

/// With two decimals at most; halves go to the even digit.
std::string Chance(double percent)
{
    // Scales to hundredths, rounds and scales back: 0.125 becomes 12.5, then 12, then 0.12, while
    // 0.375 becomes 0.38. The tie rule is that of the default rounding mode.
    return Format("{0}%", std::nearbyint(percent * 100) / 100);
}

/// With the passive, the figure is all the damage and no longer only what is added to it.
double WithPassive(double bonus, int passive)
{
    // A bonus of 50 with a passive of 20 gives (50 + 100) * 1.2 = 180; without the passive it
    // stays 50.
    return passive > 0 ? (bonus + 100) * (1 + passive * 0.01) : bonus;
}

/// The source text of each name, and its value.
std::vector<std::pair<std::string_view, std::string>> FiguresOf(const CombatStats& stats)
{
    // The order here is the order of the rows. Attack speed is kept as a factor, so it is
    // multiplied by 100 to read as a percentage: 1.5 becomes 150%.
    return {
        {"기본공격 피해", Bonus(WithPassive(stats.addAtkDmg, stats.GetPassiveSkill(PassiveCode::AddAtkDmg)))},
        {"스킬 피해", Bonus(WithPassive(stats.skillAddDmg, stats.GetPassiveSkill(PassiveCode::AddSkillDmg)))},
        {"치명타 확률", Chance(stats.criRate)},
        {"치명타 피해", Bonus(stats.criDmg)},
        {"관통타 확률", Chance(stats.blessRate)},
        {"관통타 피해", Bonus(stats.blessDmg) + " "},
        {"영혼타 확률", Chance(stats.soulRate)},
        {"영혼타 피해", Bonus(stats.soulDmg) + " "},
        {"파수타 확률", Chance(stats.wardRate)},
        {"파수타 피해", Bonus(stats.wardDmg)},
        {"일반 몬스터 추가 피해", Bonus(stats.extraAddDmg)},
        {"보스 추가 피해", Bonus(stats.bossAddDmg)},
        {"기본공격 감전 확률", Chance(stats.atkShockRate)},
        {"스킬 감전 확률", Chance(stats.skillShockRate)},
        {"펫 피해", Bonus(stats.petAddAtkDmg)},
        {"디버프 피해", Bonus(stats.deBuffDmg)},
        {"공격 속도", Bonus(stats.attackSpeed * 100.f)},
        {"명중", Bonus(stats.addHitRate)},
        {"골드 획득량", Chance(stats.acheiveGold)},
        {"장비 드랍율", Chance(stats.acheiveItemDrop)},
        {"마정석 드랍율", Chance(stats.acheiveMajangDrop)},
    };
}

/// Who the player is, with all stats and amounts as they were when it was opened.
class UIElement_MyInfo : public UIPop {
public:
    VIEWS(nickName, jobGrade, power, attack, highestHit, figure, holding, close, dimmer)

private:
    struct Row {
        View<Label> caption, value;
        // Used by the currency rows; ShowStats fills the stat rows without it.
        OptionalView<Image> icon;
        VIEWS(caption, value, icon)
    };

    void OnCreated() override
    {
        close->onClick.Listen(*this, [this] { ClosePopup(); });
        dimmer->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void Open() override
    {
        DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        const int64_t floor = TowerFloor(player, SlotKind::Job);
        // Below the floor of the first rank no rank is looked up, and the player reads as "인턴".
        const bool hasRank = floor >= tables.commonData.GetJobGradeOpenFloor();
        jobGrade->SetText(hasRank ? Tr(RankOfFloor(tables, SlotKind::Job, floor)) : Tr("인턴"));
        // Raw, because a nickname is the player's own text and not a phrase to translate.
        nickName->SetText(Raw(player.account.nick));
        for (size_t place = 0; place < holding.size(); ++place) {
            const Currency& currency = *Currency::Rewarded(ShownCurrencies[place]);
            LoadGoodsImg(*holding[place].icon, currency.code);
            holding[place].caption->SetText(Tr(currency.name));
            holding[place].value->SetText(Raw(Amount(currency.Held(player.goods))));
        }

        ShowStats(); // The last ones, so that its first picture has no gaps.
        // The callback may come after the popup is gone. The Ref then tests false and nothing is
        // touched.
        player.attr.Refresh({}, [panel = Ref<UIElement_MyInfo>(this)] {
            if (panel)
                panel->ShowStats();
        });
    }

    void ShowStats()
    {
        const CombatStats& stats = DataManager::Attr();
        power->SetText(Raw(Amount(stats.PowerDmg())));
        attack->SetText(Raw(Amount(stats.combineAtk)));
        // Combined attack multiplied by the three damage getters; the ward damage listed among the
        // figures has no part in it.
        highestHit->SetText(
            Raw(Amount(stats.combineAtk * stats.GetCriDmg() * stats.GetSoulDmg() * stats.GetBlessDmg())));
        const auto figures = FiguresOf(stats);
        // The smaller size bounds the loop: with fewer rows than figures the last figures are
        // dropped, with more the spare rows stay as they are.
        for (size_t place = 0; place < std::min(figure.size(), figures.size()); ++place) {
            figure[place].caption->SetText(Tr(figures[place].first));
            figure[place].value->SetText(Raw(figures[place].second));
        }
    }

    View<Label> nickName, jobGrade, power, attack, highestHit;
    std::vector<Row> figure;
    // One row for each code of ShownCurrencies, so Open can index both with the same place.
    std::array<Row, std::size(ShownCurrencies)> holding;
    View<Button> close, dimmer;
};

} // namespace

COMPONENT(UIElement_MyInfo);

} // namespace game
