#include "programs/pace/model_player.h"

#include "game/data/gear_kinds.h"
#include "game/data/reward_grant.h"
#include "game/server/record_kinds.h"

namespace game::pace {
namespace {

constexpr std::string_view NotedCurrencies[] = {"gold", "magic_stone", "soul_stone", "moon_stone", "link_coin"};

} // namespace

ModelPlayer::ModelPlayer(const Tables& tables, uint64_t seed) : tables(tables), random(seed), plainRandom(seed)
{
    account.stage = account.maxStage = 1;
    InstallLists(*this, tables, {}, false);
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

void ModelPlayer::Follow(std::initializer_list<Habit> habits)
{
    const auto noteIncome = [this] {
        for (const std::string_view code : NotedCurrencies) {
            const Currency& currency = *Currency::Rewarded(code);
            income[code] += std::max(currency.Held(goods) - currency.Held(lastNoted), 0.0);
        }
        lastNoted = goods;
    };
    noteIncome();
    for (const Habit habit : habits) {
        habit(*this);
        noteIncome();
    }
}

double ModelPlayer::Spare(std::string_view code) const
{
    const GameData::Gear* gear = FindGear(*this, code);
    const double held = gear ? gear->count : GameUtil::GetGoodsNameToValue(goods, code);
    const auto saved = savings.find(code);
    return std::max(held - (saved == savings.end() ? 0 : saved->second), 0.0);
}

} // namespace game::pace
