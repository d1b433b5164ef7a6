#pragma once

#include <algorithm>

/// How a player shares out the time. The model of build/pace and the newcomer of build/first_day do it alike, or their
/// progress could not be compared.
namespace rhythm {

/// The hours after the first start at which the sittings of a day begin.
constexpr int SittingHours[] = {0, 5, 11};
constexpr int MinutesOfASittingAtFirst = 60; ///< On the first day.
constexpr int MinutesOfASittingLater = 20;

constexpr double ShortestHunt = 15;
constexpr double LongestHunt = 240;
constexpr double HuntPerSecondPlayed = 0.02;

/// The seconds between two looks through the menus, which come often at first and then ever more seldom.
constexpr double HuntAfter(double secondsPlayed)
{
    return std::clamp(secondsPlayed * HuntPerSecondPlayed, ShortestHunt, LongestHunt);
}

constexpr double LongestRowOfBosses = 120;

} // namespace rhythm
