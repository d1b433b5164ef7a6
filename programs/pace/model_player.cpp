/*
 * Gives the model player its account and the means to act while the ledger keeps up. Deeds run
 * through Use, which compares the holdings afterwards with those last booked and credits the
 * difference to the deed's system. Follow does this for a row of habits, in the order given.
 */
#include "programs/pace/model_player.h"

#include "engine/app/platform.h"
#include "game/data/gear_kinds.h"
#include "game/data/record_kinds.h"
#include "game/data/reward_grant.h"

namespace game::pace {

ModelPlayer::ModelPlayer(const Tables& tables, const Plan& plan)
    : tables(tables), server(PacksBesideProgram(), {}), leftOut(plan.leftOut), random(plan.seed), plainRandom(plan.seed)
{
    account.stage = account.maxStage = 1;
    InstallLists(*this, tables, {}, false);
    // The starting stock becomes the baseline, so that the first deed is not credited with it.
    booked = HoldingsOf(*this);
}

void ModelPlayer::Receive(std::string_view type, std::string_view code, double count)
{
    GoodsReceipt receipt;
    GameUtil::ReceiveGoodsItem(*this, tables, GameUtil::RewardLine(type, code, count), receipt);
}

void ModelPlayer::Count(QuestType quest, int points)
{
    GetQuestInfo(CodeOf(quest))->progress += points;
}

void ModelPlayer::Use(System system, const std::function<void()>& deed)
{
    if (system == leftOut)
        return;
    deed();
    // Whatever changed since the last booking goes to this system. When Use is called within a
    // deed, the inner call books its part first and the outer one only the rest.
    const Amounts before = std::exchange(booked, HoldingsOf(*this));
    today.ledger.Book(system, before, booked);
}

void ModelPlayer::Follow(std::initializer_list<Habit> habits)
{
    for (const Habit& habit : habits)
        Use(habit.system, [&] { habit.follow(*this); });
}

double ModelPlayer::Spare(std::string_view code) const
{
    const GameData::Gear* gear = FindGear(*this, code);
    const double held = gear ? gear->count : GameUtil::GetGoodsNameToValue(goods, code);
    const auto saved = savings.find(code);
    // With 50 held and 80 saved for, the answer is 0 and not -30.
    return std::max(held - (saved == savings.end() ? 0 : saved->second), 0.0);
}

} // namespace game::pace
