#include "gallery/player.h"

#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

constexpr double BareAttack = 500'000;

constexpr Quest Quests[] = {
    {"장비 강화하기", "장비를 {0}회 강화", Deed::Enhance, 10, 300},
    {"공원 순찰", "몬스터 {0}마리 처치", Deed::Kill, 50, 200},
    {"실무 연수", "스킬을 {0}회 사용", Deed::Cast, 10, 200},
    {"윗선 면담", "보스를 {0}회 처치", Deed::BeatBoss, 1, 500},
};

} // namespace

Player::Player()
{
    for (size_t kind = 0; kind < items.size(); ++kind)
        items[kind] = StartingGear(static_cast<GearKind>(kind));

    AddBuff("player_goldbuff", 30 * 60, {"(+100%)"});
    AddBuff("player_attackbuff", 12 * 60 + 24, {"(+50%)"});
    AddBuff("player_hottime", std::nullopt, {});
}

double Player::Attack() const
{
    double attack = BareAttack;
    double percent = 100;
    for (const Item& item : items | std::views::join) {
        attack += item.worn ? WornAttack(item) : 0;
        percent += item.obtained ? OwnedPercent(item) : 0;
    }
    return attack * percent / 100;
}

void Player::Earn(double Purse::* good, double amount)
{
    purse.*good += amount;
    onGoodsChanged();
}

std::vector<const Item*> Player::WornItems() const
{
    std::vector<const Item*> worn;
    for (const Item& item : items | std::views::join)
        if (item.worn)
            worn.push_back(&item);
    return worn;
}

void Player::SetWorn(Item& item, bool worn)
{
    for (Item& other : ItemsOf(item.kind))
        other.worn = worn && &other == &item;
    onGearChanged();
}

bool Player::CanEnhance(const Item& item) const
{
    return item.obtained && item.level < TopLevel && purse.stones >= EnhanceCost(item);
}

bool Player::Enhance(Item& item)
{
    if (!CanEnhance(item))
        return false;
    Earn(&Purse::stones, -EnhanceCost(item));
    ++item.level;
    Count(Deed::Enhance);
    onGearChanged();
    return true;
}

const Item* Player::NextAfter(const Item& item) const
{
    const std::vector<Item>& ofKind = items[static_cast<size_t>(item.kind)];
    return item.number < std::ssize(ofKind) ? &ofKind[item.number] : nullptr;
}

bool Player::CanMergeAny() const
{
    return std::ranges::any_of(items | std::views::join, [this](const Item& item) { return CanMerge(item); });
}

bool Player::Merge(Item& item)
{
    if (!CanMerge(item))
        return false;
    Item& next = ItemsOf(item.kind)[item.number];
    item.copies -= CopiesToMerge;
    ++next.copies;
    next.obtained = true;
    onGearChanged();
    return true;
}

bool Player::Dismantle(Item& item)
{
    if (item.copies == 0)
        return false;
    --item.copies;
    Earn(&Purse::stones, DismantleYield(item));
    onGearChanged();
    return true;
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
    Earn(&Purse::diamonds, CurrentQuest().diamonds);
    ++questsClaimed;
    questProgress = 0;
    onQuestChanged();
}

} // namespace gallery
