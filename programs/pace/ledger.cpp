/*
 * Measures what a player holds and books the differences between two such measurements. HoldingsOf
 * turns the player's records into one row of amounts, with equipment and ororas in the two places
 * behind the currencies. Ledger::Book compares two rows and credits gains to a system, while
 * losses go into one common sum. Ledgers of several stretches of time can be added up.
 */
#include "programs/pace/ledger.h"

#include "game/data/items.h"

namespace game::pace {
namespace {

constexpr size_t EquipmentPlace = Spendables.size();
constexpr size_t OroraPlace = EquipmentPlace + 1;
constexpr size_t SynthesizedItems = 24;

} // namespace

std::string_view NameOfGoods(size_t place)
{
    return place == EquipmentPlace ? "equipment" : place == OroraPlace ? "ororas" : Spendables[place];
}

Amounts HoldingsOf(const PlayerData& player)
{
    static const auto currencies = [] {
        std::array<const Currency*, Spendables.size()> found;
        std::ranges::transform(Spendables, found.begin(), Currency::Rewarded);
        return found;
    }();

    Amounts held{};
    for (size_t place = 0; place < currencies.size(); ++place)
        held[place] = currencies[place]->Held(player.goods);
    double copies = 1;
    // An item counts CopiesOfASynthesis times as much as the one before it, so the third item of a
    // list weighs that number squared. This keeps a synthesis from looking like a loss.
    for (size_t item = 0; item < SynthesizedItems; ++item, copies *= CopiesOfASynthesis)
        for (const auto* list : {&player.weaponList, &player.armorList, &player.hatList})
            held[EquipmentPlace] += copies * (*list)[item].count;
    for (const GameData::Orora& orora : player.ororaList)
        held[OroraPlace] += orora.count;
    return held;
}

void Ledger::Book(System system, const Amounts& before, const Amounts& after)
{
    for (size_t goods = 0; goods < spent.size(); ++goods) {
        // Only the net change is seen: a deed that brings 100 gold and costs 30 is booked as 70
        // earned and nothing spent.
        const double change = after[goods] - before[goods];
        (change > 0 ? earnedBy[static_cast<size_t>(system)] : spent)[goods] += std::abs(change);
    }
}

Ledger& Ledger::operator+=(const Ledger& other)
{
    for (size_t goods = 0; goods < spent.size(); ++goods) {
        spent[goods] += other.spent[goods];
        for (size_t system = 0; system < SystemCount; ++system)
            earnedBy[system][goods] += other.earnedBy[system][goods];
    }
    return *this;
}

double Ledger::Earned(size_t goods) const
{
    double sum = 0;
    for (const Amounts& earned : earnedBy)
        sum += earned[goods];
    return sum;
}

} // namespace game::pace
