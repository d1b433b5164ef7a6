/*
 * Picks the points, the step size and the paid flag that belong to a pass, so that callers can
 * compare steps without knowing the source.
 */
#include "game/data/pass_progress.h"

#include "game/core/plain_text.h"
#include "game/data/tables/tables.h"

namespace game {

PassProgress PassProgress::Of(const PlayerData& player, const Tables& tables, std::string_view pass)
{
    const int pointsPerStep = tables.commonData.GetPassGoal(pass);
    if (pass == "day")
        return {player.passGoal.progress, pointsPerStep, GameUtil::IsTrue(player.account.adBlock)};
    if (pass == "season")
        return {player.account.maxStage, pointsPerStep, player.goods.seasonPass > 0};
    // Every name other than the two above ends here.
    return {player.goods.eventCoin, pointsPerStep, player.goods.eventPass > 0};
}

} // namespace game
