#pragma once

#include "backend/api/call.h"
#include "game/data/currencies.h"

namespace game::TableData {
struct StageInfo;
}

/// All that the server rolls, from the tables that the client shows its odds from.
namespace backend {

/// An item's code without the prefix of its kind, such as "item7".
std::string RollItem(const game::Tables& tables, int drawsMade, Random& random);
std::string RollOrora(int drawsMade, Random& random);

struct SlotPrize {
    const char* name; ///< The currency's, in the reply.
    game::MoneyType currency;
    int multiplier;
    double amount;
};

/// What the vending machine pays for a pull before that is multiplied, in gold, diamonds and magic stones.
std::vector<double> BaseAmountsOfSlotMachine(const game::TableData::StageInfo& bestStage);
/// One roll pays for all the pulls.
SlotPrize RollSlotMachine(const game::TableData::StageInfo& bestStage, int pulls, Random& random);

/// For diamonds, or for an advertisement.
void DrawEquipment(Call& call);
void DrawOrora(Call& call);
void PullSlotMachine(Call& call);
void DrawRaidItems(Call& call);

} // namespace backend
