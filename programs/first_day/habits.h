#pragma once

#include "programs/first_day/hands.h"

/// What a player does on each screen. Each habit begins where its screen is open, and may end anywhere.
namespace first_day {

/// Reads what is shown.
inline void Look(Hands& hands)
{
    hands.Wait(2);
}

// growth_habits.cpp
void BuyStats(Hands& hands);
/// Opens all skills or potentials of the tab that can be paid.
void Unlock(Hands& hands);
void OpenSystems(Hands& hands);
void EnhanceSkills(Hands& hands);
void AssignSkills(Hands& hands);
void Reappraise(Hands& hands);
void RollCores(Hands& hands);
void Connect(Hands& hands);
void RaiseBook(Hands& hands);
void TrainPet(Hands& hands);

// gear_habits.cpp
void ConfirmPrizes(Hands& hands);
void Draw(Hands& hands, int crate);
void SpendDiamonds(Hands& hands);
/// Of the kind whose tab is open, as the following.
void WearTheBest(Hands& hands);
void EnhanceTheBest(Hands& hands);
/// False if there are not enough copies of anything.
bool Merge(Hands& hands);
void TendGear(Hands& hands);
bool DismantleOne(Hands& hands);
void RaiseArtifacts(Hands& hands);
void OpenCapsule(Hands& hands);

// reward_habits.cpp
void ClaimTasks(Hands& hands);
void ClaimPass(Hands& hands);
void ClaimMail(Hands& hands);
void CheckIn(Hands& hands);
void RollDice(Hands& hands);
void SpinRoulette(Hands& hands);
void TakeFreeGoods(Hands& hands);

// dungeon_habits.cpp
void AwaitBossEnd(Hands& hands);
/// Of the hub's cards.
bool IsOpen(Hands& hands, std::string_view dungeon);
void PlayOneRun(Hands& hands);
/// Floor after floor, until one is lost.
void Climb(Hands& hands);
void UseEntries(Hands& hands);
void SpendKeys(Hands& hands);

} // namespace first_day
