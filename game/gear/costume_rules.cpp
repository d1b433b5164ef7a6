/*
 * Marks costumes in the player's own list: `use` as held, `own` as worn. Granting and buying leave
 * `own` alone, so Wear is a separate step.
 */
#include "game/gear/costume_rules.h"

#include "game/data/gear_kinds.h"

namespace game::Costumes {

using GameData::Costume;

std::vector<Costume*> OfType(PlayerData& player, std::string_view type)
{
    // The pointers lead into the player's list, so what a caller changes through them changes the
    // player's costumes.
    std::vector<Costume*> costumes;
    for (Costume& costume : player.costumeList)
        if (costume.type == type)
            costumes.push_back(&costume);
    std::ranges::stable_sort(costumes, {}, &Costume::order);
    return costumes;
}

bool HoldThoseOfItems(PlayerData& player)
{
    bool wasMissing = false;
    for (Costume& costume : player.costumeList)
        if (const GameData::Gear* item = FindGear(player, costume.code); item && item->use && !costume.use)
            wasMissing = costume.use = true;
    return wasMissing;
}

void Wear(PlayerData& player, Costume& costume)
{
    for (Costume* other : OfType(player, costume.type))
        other->own = false;
    costume.own = true;
}

bool Buy(PlayerData& player, const TableData::CostumeData& row)
{
    Costume* costume = player.costumeList.Find(row.code);
    // The price is compared with the balance, so exactly 100 diamonds buy a costume that costs
    // 100.
    if (!costume || costume->use || !IsForSale(row) || player.goods.diamond < row.price)
        return false;
    player.CalculateMoney(MoneyType::Diamond, -row.price);
    costume->use = costume->isBuy = true;
    return true;
}

} // namespace game::Costumes
