#pragma once

#include "engine/widget/text.h"
#include "game/core/event_bus.h"

namespace game {

namespace TableData {
struct BuffInfo;
}

/// Of the player's own fighter; the value is the buff's code. One that runs out in its time tells no end.
enum class Buff { Began, Ended };

namespace BuffCode {
constexpr std::string_view Ranking = "player_ranking";
constexpr std::string_view Jamming = "boss_jamming";
constexpr std::string_view SkillBan = "boss_skillBan";
constexpr std::string_view ElectricShock = "boss_electricShock";
} // namespace BuffCode

std::string BuffCodeOf(std::string_view skillCode);

/// A buff that the server switches, as it last told of it.
struct ServerBuff {
    std::string_view code;
    std::string flag;
    std::string date; ///< Until when, if it says.
};

std::vector<ServerBuff> ServerBuffs();
/// The percent that the player's weekly rank adds to his drops, if it adds any.
std::optional<int> RankingDrop();
/// With this player's numbers.
Text DescriptionOf(const TableData::BuffInfo& buff);

/// Shows the bar with the buffs' icons, or hides it while a newcomer's mission is open.
void ShowBuffPanel();

/// A boss's hit on the player's own fighter: its icon, what it does to him and the seals on his skills, all for the
/// time that the table gives. A second hit starts that time anew.
void StartDebuff(std::string_view code);
void EndDebuff(std::string_view code);
void ClearAllMutationDeBuff();

} // namespace game

CHANNEL(game::EventBus<game::Buff, std::string>);
