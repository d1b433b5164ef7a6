/*
 * Ties each currency's reward code, name and type to its member of the purse in one table, which
 * every look-up and every change of an amount goes through. Amounts are doubles or whole numbers,
 * so reading and adding visit the member pointer and pick the arithmetic by its type. Reward codes
 * and price codes are looked up separately, as they differ in a few cases.
 */
#include "game/data/currencies.h"

#include "engine/base/numbers.h"

namespace game {
namespace {

using GameData::Goods;
using enum MoneyType;

// The passes share the type `None`, so they can be found by code but not by type.
constexpr Currency Currencies[] = {
    {"gold", "골드", Gold, &Goods::gold},
    {"dia", "다이아", Diamond, &Goods::diamond},
    {"magic_stone", "마정석", Majang, &Goods::majang},
    {"roul_key", "억제기조각", Roulette, &Goods::roulette},
    {"buff_coin", "포스스톤", BuffCoin, &Goods::buffCoin},
    {"dun_key", "던전열쇠", Key, &Goods::key},
    {"skill", "스킬포인트", Skill, &Goods::skill},
    {"moon_stone", "달의원석", Moonstone, &Goods::moonstone},
    {"soul_stone", "소울스톤", Soulstone, &Goods::soulstone},
    {"mileage", "마일리지", Mileage, &Goods::mileage},
    {"link_coin", "링크스톤", LinkCoin, &Goods::linkCoin},
    {"event_coin", "만우절박스", EventCoin, &Goods::eventCoin},
    {"event2_coin", "만우절코인", Event2Coin, &Goods::event2Coin},
    {"honor_coin", "명예코인", HonorCoin, &Goods::honorCoin},
    {"honor2_coin", "명예훈장", Honor2Coin, &Goods::honor2Coin},
    {"artifact_coin", "유물보따리", ArtifactCoin, &Goods::artifactCoin},
    {"artifact2_coin", "유물분해조각", Artifact2Coin, &Goods::artifact2Coin},
    {"artifact3_coin", "마력벽돌", Artifact3Coin, &Goods::artifact3Coin},
    {"awaken_coin", "각성석", AwakenCoin, &Goods::awakenCoin},
    {"chip_coin", "룰렛코인", ChipCoin, &Goods::chipCoin},
    {"raid_coin", "레이드 입장권", RaidCoin, &Goods::raidCoin},
    {"season_pass", "", None, &Goods::seasonPass},
    {"event_pass", "", None, &Goods::eventPass},
};

constexpr bool HasAMemberOfItsOwn(const Currency& currency)
{
    // Two rows with the same member would let two codes change one amount; the assertion below
    // turns such a slip into a compile error.
    return std::ranges::count(Currencies, currency.member, &Currency::member) == 1;
}
static_assert(std::ranges::all_of(Currencies, HasAMemberOfItsOwn));

const Currency* Find(const auto& value, auto column)
{
    const Currency* found = std::ranges::find(Currencies, value, column);
    return found == std::end(Currencies) ? nullptr : found;
}

void Increase(int64_t& held, auto amount)
{
    // The amount is brought into the range of an int64_t before the sum, as it may be a double far
    // beyond it.
    held = SaturatingAdd(held, Saturate<int64_t>(amount));
}

void Increase(double& held, double amount)
{
    constexpr double Largest = std::numeric_limits<double>::max();
    // An amount that is not a number is ignored, since it would spoil the purse for good. A sum
    // that runs to infinity is held at the largest finite value.
    if (!std::isnan(amount))
        held = std::clamp(held + amount, -Largest, Largest);
}

} // namespace

const Currency* Currency::Rewarded(std::string_view code)
{
    return Find(code, &Currency::code);
}

const Currency* Currency::Priced(std::string_view code)
{
    // The artifact coin is priced as "artifact"; its reward code "artifact_coin" is refused below,
    // and so are the passes.
    if (code == "artifact")
        return Of(ArtifactCoin);
    const Currency* currency = Rewarded(code);
    return currency && currency->type != ArtifactCoin && !currency->IsPass() ? currency : nullptr;
}

const Currency* Currency::Of(MoneyType type)
{
    // Without this check `None` would find the first pass in the table.
    return type == None ? nullptr : Find(type, &Currency::type);
}

double Currency::Held(const Goods& goods) const
{
    // A counted amount is exact as a double only up to 2^53.
    return std::visit([&](auto held) { return static_cast<double>(goods.*held); }, member);
}

void Currency::Add(Goods& goods, int64_t amount) const
{
    std::visit([&](auto held) { Increase(goods.*held, amount); }, member);
}

void Currency::Add(Goods& goods, double amount) const
{
    std::visit([&](auto held) { Increase(goods.*held, amount); }, member);
}

std::string_view GameUtil::GetGoodsTypeName(std::string_view code)
{
    if (const Currency* currency = Currency::Rewarded(code))
        return currency->name;
    // A costume is no currency, but rewards name it too. A pass is found above and gives its empty
    // name.
    return code == "costume" ? "코스튬" : "";
}

double GameUtil::GetGoodsNameToValue(const Goods& goods, std::string_view priceCode)
{
    const Currency* currency = Currency::Priced(priceCode);
    return currency ? currency->Held(goods) : 0;
}

} // namespace game
