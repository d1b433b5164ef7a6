// What the player touches: all that lies under the thumbs, and the chat line between them.

#include "engine/app/input.h"
#include "engine/widget/clips.h"
#include "engine/widget/image.h"
#include "engine/widget/input_field.h"
#include "engine/widget/joystick.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "gallery/fight/hunt.h"
#include "gallery/pages.h"
#include "gallery/player.h"

namespace gallery {
namespace {

constexpr double SecondsBetweenChatter = 9;

Hero& TheHero()
{
    return *Hunt::Instance()->hero;
}

// Set must have run before the first Tick, which reads the skill; Controls sees to that by
// choosing preset 0 when it starts.
class SkillButton : public Component {
public:
    void Set(const Skill& newSkill)
    {
        skill = &newSkill;
        icon->SetSprite({"AtlasIcon", skill->Info().atlasPath});
    }

    VIEWS(icon, cooldown, seconds)

private:
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [this] {
            if (!TheHero().OrderSkill(*skill))
                ShowTip(Tr("{0}: 아직 준비되지 않았습니다.", Tr(skill->Info().name)), icon->Area(), Side::Above);
        });
    }

    void Tick() override
    {
        const double left = TheHero().CooldownLeft(*skill);
        // Must stand before the overlay is hidden: an overlay still active with nothing left to
        // wait for marks the one frame in which the cooldown ended.
        if (left == 0 && cooldown.Owner().IsActiveSelf())
            Owner().Get<Clips>()->Play("ready");
        cooldown.SetActive(left > 0);
        cooldown->SetValue(left / skill->Info().skillCoolTime);
        // Rounded up, so 2.1 reads 3, and the last second reads 1 until it is over.
        seconds->SetText(Raw(std::to_string(std::lround(std::ceil(left)))));
    }

    View<Image> icon;
    View<Gauge> cooldown;
    View<Label> seconds;
    const Skill* skill = nullptr;
};

class Controls : public Component {
public:
    VIEWS(stick, attack, autoHunt, presets, skill)

private:
    void OnStarted() override
    {
        // A press orders one blow even if it is let go before the next Tick; holding is polled
        // there.
        attack->onPress.Listen(*this, [] { TheHero().OrderAttack(); });
        autoHunt->onChanged.Listen(*this, [](bool on) { TheHero().huntsByHimself = on; });
        presets->onChanged.Listen(*this, [this](int index) { UsePreset(index); });
        UsePreset(0);
    }

    void Tick() override
    {
        Hero& hero = TheHero();
        // A pressed stick goes before the axes. Axes of (1, 1) are shortened to about (0.71,
        // 0.71), which keeps to the limit that steering has.
        hero.steering = stick->IsPressed() ? stick->Direction() : Service<Input>().Axes().Normalized();
        hero.keepsAttacking = attack->IsPressed();
    }

    void UsePreset(int index)
    {
        // The reference is to the hero's own copy, so the buttons show just what he will choose
        // from.
        const Preset& preset = TheHero().preset = PresetAt(index);
        for (size_t i = 0; i < skill.size(); ++i)
            skill[i]->Set(*preset[i]);
    }

    View<Joystick> stick;
    View<Button> attack;
    View<Toggle> autoHunt;
    View<ToggleGroup> presets;
    std::array<View<SkillButton>, Preset().size()> skill;
};

/// Shows made-up chatter. A tap turns it into a field, and what is typed there becomes its newest line.
class ChatLine : public Component {
public:
    struct Remark {
        Text speaker;
        Text text;
        FIELDS(speaker, text)
    };

    std::vector<Remark> chatter;
    FIELDS(chatter)
    VIEWS(line, entry)

private:
    void OnStarted() override
    {
        line->onClick.Listen(*this, [this] {
            entry.SetActive(true);
            entry->Focus();
        });
        // Typed words go out raw, while the speaker's name is translated. Restart cuts the current
        // remark short, and the chatter resumes after nine seconds. An empty line only closes the
        // field.
        entry->onSubmit.Listen(*this, [this](const std::string& text) {
            if (!text.empty())
                talk.Restart(Talk({Tr(Player::Name), Raw(text)}));
            entry->SetValue("");
            entry->Unfocus();
        });
        talk.Restart(Talk(NextChatter()));
    }

    // Whatever takes the focus away thereby closes the field.
    void Tick() override { entry.SetActive(entry->IsFocused()); }

    Routine Talk(Remark remark)
    {
        // The given remark is shown first; the loop's step replaces it after each wait.
        for (;; remark = NextChatter()) {
            line->SetText(Tr("<color=#9fb0dd>[월드]</color> {0}: {1}", remark.speaker, remark.text));
            co_await Seconds(SecondsBetweenChatter);
        }
    }

    // Goes round the list, 0, 1, 2, 0 for three remarks, so chatter must not be empty.
    Remark NextChatter() { return chatter.at(said++ % chatter.size()); }

    View<Button> line;
    View<InputField> entry;
    size_t said = 0;
    RoutineGroup talk{this};
};

} // namespace

GALLERY_COMPONENT(SkillButton);
GALLERY_COMPONENT(Controls);
GALLERY_COMPONENT(ChatLine);

} // namespace gallery
