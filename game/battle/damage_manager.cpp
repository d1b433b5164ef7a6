/*
 * Writes damage as text and lets the numbers rise and fade above the fight. ShowDamage and
 * ShowMiss do nothing while the numbers are switched off; otherwise Add finds a free place and
 * queues the number. Nothing is moved from frame to frame: place and fading both follow from a
 * number's age, and Tick only removes those that have outlived their time.
 */
#include "game/battle/damage_manager.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/battle/effect_object.h"
#include "game/battle/hero_face.h"
#include "game/core/amount_text.h"

namespace game {
namespace {

constexpr double GroupSize = 10'000;
constexpr double LeastWithUnits = GroupSize * GroupSize;
constexpr std::array<std::string_view, 11> DamageUnits{"", "만", "억", "조", "경", "해", "자", "양", "구", "간", "정"};

constexpr float LifeSeconds = 0.7f;
constexpr float FadeSeconds = 0.2f;
constexpr size_t MostNumbers = 32;

// In art pixels.
constexpr float RiseSpeed = 110;
/// Digits are lower than their line.
constexpr Vec2 InkShare{1, 0.66f};
/// A number looks so many rows high for a free place, and else takes that of those in its way.
constexpr int MostRows = 3;

} // namespace

COMPONENT(DamageManager);

std::string GetDamageUnitFormat(double damage)
{
    // Lowest group first: 123456789 gives 6789, 2345 and 1, of which the last two are written, as
    // "1억2345만".
    std::vector<int> groups;
    // The test for an empty list gives 0 a group of its own.
    for (double rest = damage; groups.empty() || rest >= 1; rest /= GroupSize) {
        // Values beyond the last unit, and those that are infinite or not a number, are left to
        // the general format.
        if (groups.size() == DamageUnits.size() || !std::isfinite(rest))
            return GameUtil::GetUnitFormat(damage);
        groups.push_back(static_cast<int>(std::fmod(rest, GroupSize)));
    }

    const auto written = [&](size_t group) {
        return std::to_string(groups[group]) + (group > 0 ? Tr(DamageUnits[group]).ToString() : "");
    };
    return groups.size() == 1 ? written(0) : written(groups.size() - 1) + written(groups.size() - 2);
}

std::string GetDamageText(double damage)
{
    // Fractions are cut off, not rounded: 99.9 shows as 99.
    return damage < LeastWithUnits ? std::to_string(static_cast<int>(damage)) : GetDamageUnitFormat(damage);
}

std::string GetLetteredDamageText(double damage)
{
    return damage < LeastWithUnits ? GetDamageText(damage) : GameUtil::GetUnitFormat(damage);
}

void DamageManager::OnCreated()
{
    Service<Ref<DamageManager>>() = *this;
}

DamageManager* DamageManager::IfShown()
{
    return IsShownInFight(PrefsKey::DamageVisible) ? Service<Ref<DamageManager>>().Get() : nullptr;
}

const TextStyle* DamageManager::GetDamageType(AttackType type) const
{
    switch (type) {
    case AttackType::Basic: return &basic;
    case AttackType::Critical: return &critical;
    case AttackType::Penetrate: return &penetrate;
    case AttackType::SoulAtk: return &soul;
    case AttackType::WardAtk: return &ward;
    }
    return nullptr;
}

void DamageManager::ShowDamage(AttackType type, double damage, Vec2 point, std::string (*format)(double))
{
    DamageManager* manager = IfShown();
    // The format is called only once it is certain that the number will be shown.
    if (const TextStyle* style = manager ? manager->GetDamageType(type) : nullptr)
        manager->Add(format(damage), *style, point);
}

void DamageManager::ShowMiss(Vec2 point)
{
    if (DamageManager* manager = IfShown())
        manager->Add(Tr("빗나감").ToString(), manager->miss, point);
}

void DamageManager::Add(std::string_view text, const TextStyle& style, Vec2 point)
{
    Number number{TextBlock(text, style), point * PixelsPerUnit, Time().Seconds()};
    const float height = number.Place().Size().y;

    if (const std::optional<Box> face = HeroFace()) {
        Box way = number.Place();
        // Looks ahead over half of the full rise, 110 * 0.7 / 2 = 38.5 art pixels, so a number
        // that starts just below the face is moved above it too.
        way.max.y += RiseSpeed * LifeSeconds / 2;
        if (way.Overlaps(*face))
            number.start.y = face->max.y + height / 2;
    }

    // All rise at one speed, so one that starts clear of the others stays so.
    const auto isInTheWay = [&](const Number& other) { return other.Place().Overlaps(number.Place()); };
    const float lowest = number.start.y;
    // Tries the starting row, then one and two rows up, with a pixel between rows. If all are
    // taken, the third step comes back to the lowest row, since 3 % 3 is 0.
    for (int row = 1; row <= MostRows && std::ranges::any_of(numbers, isInTheWay); ++row)
        number.start.y = lowest + (row % MostRows) * (height + 1);
    // Removes something only when no row was free; after a successful search nothing overlaps.
    std::erase_if(numbers, isInTheWay);

    if (numbers.size() == MostNumbers)
        numbers.pop_front();
    numbers.push_back(std::move(number));
}

void DamageManager::Tick()
{
    // Numbers are queued in the order they were shown and live equally long, so looking at the
    // front is enough.
    while (!numbers.empty() && numbers.front().Age() >= LifeSeconds)
        numbers.pop_front();
}

void DamageManager::Draw(Painter& painter) const
{
    for (const Number& number : numbers) {
        // Place is lower than the text because of InkShare, so the corner is measured from the
        // shared middle with the text's full size.
        const Vec2 topLeft = number.Place().Center() + number.text.Size() * Vec2{-0.5f, 0.5f};
        // Opaque for the first 0.5 s, then fading: at 0.6 s the strength is (0.7 - 0.6) / 0.2 =
        // 0.5.
        painter.DrawText(number.text, topLeft, White.Faded(std::min((LifeSeconds - number.Age()) / FadeSeconds, 1.0f)));
    }
}

float DamageManager::Number::Age() const
{
    return static_cast<float>(Time().Seconds() - shownAt);
}

Box DamageManager::Number::Place() const
{
    return Box::Around(start + Vec2{0, RiseSpeed * Age()}, text.Size() * InkShare);
}

} // namespace game
