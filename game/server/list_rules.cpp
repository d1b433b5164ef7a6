#include "game/server/list_rules.h"

#include "game/core/event_bus.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"

namespace game {
namespace {

struct ListRule {
    bool feedsStats = false;
    bool waitsForGearWork = false;
    std::optional<List> page;
    std::optional<UI> moneyView; ///< Redrawn beside the goods bar if the purse has changed too.
    std::optional<Upload> companion;
};

/// Nothing follows the change of a list that has no row.
const std::map<Upload, ListRule> ListRules = {
    {Upload::Weapon, {.feedsStats = true, .waitsForGearWork = true, .page = List::Weapon}},
    {Upload::Hat, {.feedsStats = true, .waitsForGearWork = true, .page = List::Hat}},
    {Upload::Armor, {.feedsStats = true, .waitsForGearWork = true, .page = List::Armor}},
    {Upload::Orora, {.feedsStats = true, .page = List::Orora}},
    {Upload::Costume, {.page = List::Costume}},
    {Upload::Artifact, {.feedsStats = true, .page = List::Artifact}},
    {Upload::Ring, {.feedsStats = true, .page = List::Ring}},
    {Upload::Skill, {.feedsStats = true, .page = List::Skill}},
    {Upload::PetSkill, {.feedsStats = true, .page = List::PetSkill}},
    {Upload::Status, {.feedsStats = true, .companion = Upload::Quest}},
    {Upload::Book, {.feedsStats = true}},
    {Upload::Connect, {.feedsStats = true, .moneyView = UI::MoonStoneRefresh}},
    {Upload::Job, {.feedsStats = true}},
    {Upload::Ability, {.feedsStats = true}},
    {Upload::Opening, {.feedsStats = true, .page = List::Opening}},
    {Upload::SystemOpening, {.feedsStats = true}},
    {Upload::Inhibitor, {.feedsStats = true}},
};

} // namespace

void GearWork::End()
{
    if (--openScreens == 0)
        DataManager::Attr().Refresh();
}

Change WithCompanions(Change change)
{
    for (const auto& [list, rule] : ListRules)
        if (rule.companion && change.lists.contains(list))
            change.lists.insert(*rule.companion);
    return change;
}

void RefreshHoldings(const Change& change)
{
    if (change.money && !Service<SleepState>().sleepMode)
        Publish(UI::TopGoodsRefresh);

    bool feedsStats = false;
    for (const auto& [list, rule] : ListRules) {
        if (!change.lists.contains(list))
            continue;
        if (change.money && rule.moneyView)
            Publish(*rule.moneyView);
        if (rule.page)
            Publish(*rule.page);
        feedsStats |= rule.feedsStats && !(rule.waitsForGearWork && Service<GearWork>().IsUnderWay());
    }
    if (feedsStats)
        DataManager::Attr().Refresh();
}

} // namespace game
