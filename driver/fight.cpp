/*
 * Shows and changes parts of a fight by reaching into the game's objects. Most commands go through
 * `Hero`, which refuses when no local fighter is there. `SkillsOf` only reads, and its text is
 * made to be appended to a fighter's line in a report. `HitBoxes` sits on the hero's object,
 * gathers the boxes he aims at and draws them until their time is over.
 */
#include "driver/commands.h"

#include "engine/scene/scene.h"
#include "game/dungeons/mine_cart.h"
#include "game/skills/skill_manager.h"

#include <fmt/ranges.h>

// What no button of the fight does or tells, for whoever works on it.

namespace driver {
namespace {

/// Outlines each box in which its fighter strikes, for as long as an eye needs.
class HitBoxes : public Drawable {
    static constexpr double ShownSeconds = 0.5;

    struct Mark {
        Box box;
        // In `Time().Seconds()`: a box aimed at 10.0 is drawn until 10.5.
        double until;
    };

    void OnCreated() override
    {
        order = std::numeric_limits<int>::max();
        Owner().Get<game::Fighter>()->onAimed.Listen(*this, [this](const Box& box) {
            // Old marks are cleared only when a new one comes, so `Draw` has to check the time for
            // itself.
            std::erase_if(marks, [](const Mark& mark) { return mark.until <= Time().Seconds(); });
            marks.push_back({box, Time().Seconds() + ShownSeconds});
        });
    }

    void Draw(Painter& painter) const override
    {
        // Boxes are in world units, but are drawn relative to the owner. With the owner at (10,
        // 2), a corner at (11, 3) lies one unit off each way, times `PixelsPerUnit`. As the origin
        // is read at each drawing, a mark stays in its place while the fighter moves on.
        const Vec2 origin = Owner().WorldPosition();
        for (const auto& [box, until] : marks)
            if (Time().Seconds() < until)
                painter.DrawPanel({.color = Clear, .outline = 3, .outlineColor = Color::Rgb(0xffff00)},
                                  {(box.min - origin) * PixelsPerUnit, (box.max - origin) * PixelsPerUnit});
    }

    std::vector<Mark> marks;
};

game::Fighter& Hero(Driver& driver)
{
    driver.Game();
    if (game::Fighter* hero = game::Fighter::Local())
        return *hero;
    throw CommandError("no hero is there");
}

} // namespace

std::string SkillsOf(const game::Fighter& fighter)
{
    // Each part brings its own leading blank, so a fighter with nothing to tell gives an empty
    // text.
    std::string text;
    if (const auto going = fighter.Owner().Get<game::SkillManager>()->ContinuingSkills(); !going.empty())
        text += fmt::format(" lasting {}", fmt::join(going, " "));
    if (fighter.skillBook.HasCoolTime())
        text += " cooling";
    for (const int slot : fighter.skillBook.SlotsByOrder()) {
        const std::string& code = fighter.skillBook.InSlot(slot)->code;
        if (const double left = fighter.skillBook.SkillCoolTime(code); left > 0)
            text += fmt::format(" {} {:.1f}", code, left);
    }
    if (!fighter.SkillCode().empty())
        text += " cast " + fighter.SkillCode();
    return text;
}

void EndSkill(Driver& driver, Words& words)
{
    game::SkillManager& skills = *Hero(driver).Owner().Get<game::SkillManager>();
    const std::string code = words.Next();
    // Refused here, so that a misspelt code does not pass for a skill that was ended.
    if (std::ranges::count(skills.ContinuingSkills(), code) == 0)
        throw CommandError("\"{}\" is not going on", code);
    skills.CancelBuffSkill(code);
}

void LetHimDash(Driver& driver, Words& words)
{
    Hero(driver).SetAutoMoveSkill(words.IsOn());
}

void LureAllMonsters(Driver& driver, Words& words)
{
    Hero(driver).buffs.isAggro = words.IsOn();
}

void DrawDebugMarks(Driver& driver, Words& words)
{
    // One component serves every call: "off" disables it and keeps it for the next "on".
    Hero(driver).Owner().GetOrAdd<HitBoxes>().SetEnabled(words.IsOn());
}

void HaltCart(Driver& driver, Words&)
{
    auto* cart = driver.Game().Get<Scene>().Root().Find<game::MineCart>(Search::ActiveOnly);
    if (!cart)
        throw CommandError("no cart is there");
    cart->MoveStop();
}

} // namespace driver
