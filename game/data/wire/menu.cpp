/*
 * Ties each lockable feature to the server's key for its flag, and tells from the flags what is
 * shut. One table drives both AllShut and ListFields, so a feature needs a row there to be read
 * from a reply or shut by default. The flags themselves are stored by enumerator value, so the
 * order of the table's rows does not matter to them.
 */
#include "game/data/wire/menu.h"

#include "game/core/plain_text.h"

namespace game::DBData {
namespace {

using enum MenuLock;

/// The server's name for each flag. It has none for capsules and the damage meter, which are therefore always open.
constexpr std::pair<MenuLock, std::string_view> FlagKeys[] = {
    {ROULETTE, "roulette"},
    {GACHA_WEAPON, "equip_w"},
    {GACHA_HAT, "equip_h"},
    {GACHA_ARMOR, "equip_a"},
    {GACHA_ORORA, "equip_o"},
    {GACHA_ADS, "equip_ads"},
    {SHOP_PACKAGE, "shop_package"},
    {SHOP_MONEY, "shop_money"},
    {SHOP_GAME, "shop_game"},
    {STATS_UPGRADE, "attack_up"},
    {EQUIP_UPGRADE, "equip_up"},
    {EQUIP_SYNTHESIS, "equip_syn"},
    {EQUIP_DISMANTLE, "equip_dis"},
    {ORORA_UPGRADE, "orora_upgrade"},
    {ORORA_DISMANTLE, "orora_dis"},
    {PASS_FREE_TODAY, "pass_free_today"},
    {PASS_PAY_TODAY, "pass_pay_today"},
    {PASS_FREE_STAGE, "pass_free_moth"},
    {PASS_PAY_STAGE, "pass_pay_moth"},
    {PASS_FREE_EVENT, "pass_free_event"},
    {PASS_PAY_EVENT, "pass_pay_event"},
    {BOOK_REGISTER, "monster"},
    {QUEST_REWARD, "quest"},
    {POST_REWARD, "mail"},
    {CONNECT_UPGRADE, "conect"},
    {SEASON_PASS_LOCK, "season_lock"},
    {EVENT_SEASON_PASS_LOCK, "event_lock"},
    {EVENT2_SEASON_PASS_LOCK, "event_lock2"},
    {EVENT2_RESET_LOCK, "event2_reset_lock"},
    {DUNGEON1, "dun1"},
    {DUNGEON2, "dun2"},
    {DUNGEON3, "dun3"},
    {DUNGEON4, "dun4"},
    {DUNGEON5, "dun5"},
    {DUNGEON6, "dun6"},
    {DUNGEON7, "dun7"},
    {DUNGEON8, "dun8"},
    {DUNGEON9, "dun9"},
    {SKILL_UPGRADE, "skill_up"},
    {SHOP_MILEAGE, "shop_mil"},
    {SHOP_EVENT2, "shop_event2"},
    {SHOP_HONOR, "shop_honor"},
    {JOB_UPGRADE, "job1"},
    {ABILITY_UPGRADE, "ability_lock"},
    {AUTHORITY_UPGRADE, "authority_lock"},
    {SYSTEM_OPENING1, "opening1"},
    {SYSTEM_OPENING2, "opening2"},
    {SYSTEM_OPENING3, "opening3"},
    {SYSTEM_OPENING4, "opening4"},
    {RANK, "ranking"},
    {LOCK_COSTUME, "item_costume"},
    {QUEST_TUTORIAL, "quest_tutorial"},
    {QUEST_TUTORIAL2, "quest_tutorial2"},
    {QUEST_TODAY, "quest_today"},
    {PET_LOCK, "pet_lock"},
    {SNOW_LOCK, "snow_lock"},
    {ATTEND_LOCK, "attend_lock"},
    {ARTIFACT_LOCK, "artifact_lock"},
    {CRAFTING1, "crafting1"},
    {EQUIP_AWAKEN_UPGRADE, "awaken_up"},
    {LOCK_ROULETTE, "roulette_lock"},
    {RING_LOCK, "equip_ring2"},
    {CRAFTING_RING, "craft_ring2"},
    {CRAFTING_CAPSULE, "craft_capsule2"},
    {CRAFTING_EQUIP, "craft_equip"},
    {CRAFTING_EQUIP2, "craft_equip2"},
    {DUNGEON10, "dun10"},
};

} // namespace

bool Menu::IsLocked(MenuLock feature) const
{
    const auto index = static_cast<size_t>(feature);
    // Anything but "Y" after trimming counts as open, an empty text or "N" included. A value
    // beyond the array also reads as open here, whereas operator[] would throw.
    return index < flags.size() && GameUtil::Trim(flags[index]) == "Y";
}

Menu Menu::AllShut()
{
    Menu menu;
    // Walking the keys instead of the whole array leaves features without a key open, even when
    // the entire menu was unreadable and this one replaces it.
    for (const auto& [feature, key] : FlagKeys)
        menu[feature] = "Y";
    return menu;
}

void Menu::ListFields(FieldList& list)
{
    // Each flag has its own fallback of "Y", so an unreadable one shuts just its feature while the
    // others keep what the server sent.
    for (const auto& [feature, key] : FlagKeys)
        list.Add(key, {Lenient((*this)[feature], "Y")});
}

} // namespace game::DBData
