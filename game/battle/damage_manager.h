#pragma once

#include "engine/draw/drawable.h"
#include "game/core/attack_type.h"
#include "game/game.h"

#include <deque>

namespace game {

/// Its two highest groups of four digits, each with its unit in the player's language: "1억2345만", "1만0", "9999".
std::string GetDamageUnitFormat(double damage);
/// As a hit shows it: plain digits as long as there are no more than eight.
std::string GetDamageText(double damage);
/// The same with the letters of amounts for units: "1b0a".
std::string GetLetteredDamageText(double damage);

/// The numbers that rise from a fight's hits, all drawn by this one object at the scene's origin. They make room for
/// each other and for the hero's face. The player's setting and the sleep screen keep them away.
class DamageManager : public Drawable {
public:
    /// Nothing for a type that is none of the five.
    static void ShowDamage(AttackType type, double damage, Vec2 point, std::string (*format)(double) = GetDamageText);
    static void ShowMiss(Vec2 point);

    void Draw(Painter& painter) const override;

    TextStyle basic, critical, penetrate, soul, ward, miss;
    FIELDS(order, basic, critical, penetrate, soul, ward, miss)

private:
    struct Number {
        TextBlock text;
        Vec2 start; ///< Its middle, in art pixels.
        double shownAt;

        float Age() const;
        Box Place() const;
    };

    static DamageManager* IfShown();
    void OnCreated() override;
    void Tick() override;
    const TextStyle* GetDamageType(AttackType type) const;
    void Add(std::string_view text, const TextStyle& style, Vec2 point);

    std::deque<Number> numbers; ///< The oldest first.
};

} // namespace game
