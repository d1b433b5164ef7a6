/*
 * Keeps the player's goods, buffs and quest progress in memory, and raises an event after a change
 * so that screens can redraw. A timed buff ends through a delayed call filed under its code, which
 * ties adding, replacing and removing together. Quests go round in a fixed cycle that Count
 * advances and ClaimQuest moves on.
 */
#include "gallery/player.h"

#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

constexpr Quest Quests[] = {
    {"공원 순찰", "몬스터 {0}마리 처치", Deed::Kill, 50, 200},
    {"실무 연수", "스킬을 {0}회 사용", Deed::Cast, 10, 200},
    {"윗선 면담", "보스를 {0}회 처치", Deed::BeatBoss, 1, 500},
};

} // namespace

Player::Player()
{
    AddBuff("player_goldbuff", 30 * 60, {"(+100%)"});
    AddBuff("player_attackbuff", 12 * 60 + 24, {"(+50%)"});
    AddBuff("player_hottime", std::nullopt, {});
}

void Player::Earn(double Purse::* good, double amount)
{
    purse.*good += amount;
    onGoodsChanged();
}

bool Player::HasBuff(std::string_view code) const
{
    return std::ranges::any_of(buffs, [&](const Buff& buff) { return buff.info->code == code; });
}

void Player::AddBuff(std::string_view code, std::optional<double> seconds, std::vector<Text::Argument> numbers)
{
    const auto* info = game::TableManager::Instance()->buffInfoData.Find(code);
    if (!info)
        return LogError("there is no buff \"{}\"", code);

    // This also cancels the old buff's delayed call, which would otherwise end the new one early.
    RemoveBuff(code);
    Buff& buff = buffs.emplace_back(info, Text::FromKey(info->desc, std::move(numbers)));
    if (seconds) {
        buff.endsAt = Time().Seconds() + *seconds;
        CallLater(info->code, *seconds, [this, info] { RemoveBuff(info->code); });
    }
    onBuffsChanged();
}

void Player::RemoveBuff(std::string_view code)
{
    CancelCalls(code);
    if (std::erase_if(buffs, [&](const Buff& buff) { return buff.info->code == code; }) > 0)
        onBuffsChanged();
}

const Quest& Player::CurrentQuest() const
{
    // With three quests, 4 claimed gives index 1, the second quest again.
    return Quests[questsClaimed % std::size(Quests)];
}

void Player::Count(Deed deed)
{
    if (deed != CurrentQuest().deed || IsQuestDone())
        return;
    ++questProgress;
    onQuestChanged();
}

void Player::ClaimQuest()
{
    // Paid before the counter moves, since CurrentQuest depends on it. Whether the quest is done
    // is left to the caller.
    Earn(&Purse::diamonds, CurrentQuest().diamonds);
    ++questsClaimed;
    questProgress = 0;
    onQuestChanged();
}

} // namespace gallery
