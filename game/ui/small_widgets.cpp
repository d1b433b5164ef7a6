// Components that layouts put on their objects and no code has to know. content/README.md lists them.

#include "engine/scene/template.h"
#include "engine/widget/slider.h"
#include "game/core/audio_manager.h"
#include "game/core/localized_manager.h"

namespace game {
namespace {

/// Its button clicks when it is let go, and once more if that was a click.
class UIMouseClickSound : public Component {
    void OnCreated() override
    {
        Button& button = Owner().GetOrAdd<Button>();
        button.onRelease.Listen(*this, [] { PlaySound(Sfx::Click); });
        button.onClick.Listen(*this, [] { PlaySound(Sfx::Click); });
    }
};

/// Its button sinks under the finger and springs back, in place of a plain button's slight shrinking.
class CustomBtnClick : public Component {
public:
    float animationSpeed = 0.1f; ///< Seconds for each move.
    float pointerDownSize = 0.82f;
    float pointerUpSize = 1.1f;
    FIELDS(animationSpeed, pointerDownSize, pointerUpSize)

private:
    void OnCreated() override
    {
        Button& button = Owner().GetOrAdd<Button>();
        button.pressedScale = 1;
        button.onPress.Listen(*this, [this, &button] {
            if (button.IsInteractable() && animationSpeed > 0)
                Sink();
        });
        // Also if the press has shut the button, which would otherwise stay small.
        button.onRelease.Listen(*this, [this] {
            if (std::exchange(isSunk, false))
                SpringBack();
        });
    }

    void Sink()
    {
        isSunk = true;
        restingScale = restingScale.value_or(Owner().scale);
        ScaleTo(Owner(), *restingScale * pointerDownSize, animationSpeed);
    }

    void SpringBack()
    {
        const auto settle = [&object = Owner(), scale = *restingScale, seconds = animationSpeed] {
            ScaleTo(object, scale, seconds);
        };
        ScaleTo(Owner(), *restingScale * pointerUpSize, animationSpeed, {.onDone = settle});
    }

    std::optional<Vec2> restingScale;
    bool isSunk = false;
};

/// Hides its object, whenever that is shown, outside the listed languages and platforms and the span of dates.
class CustomActiveSet : public Component {
public:
    /// In UTC.
    struct DateTimeInfo {
        int year = 2023, month = 1, day = 1, hour = 0, min = 0, sec = 0;
        FIELDS(year, month, day, hour, min, sec)

        UtcTime Time() const
        {
            namespace chrono = std::chrono;
            return chrono::sys_days(chrono::year(year) / month / day) + chrono::hours(hour) + chrono::minutes(min) +
                   chrono::seconds(sec);
        }
    };

    std::vector<Language> activeLanguage; ///< Empty for all.
    std::vector<System> activePlatform;
    bool useActiveDateTime = false;
    DateTimeInfo activeStartDateInfo;
    DateTimeInfo activeEndDateInfo;
    FIELDS(activeLanguage, activePlatform, useActiveDateTime, activeStartDateInfo, activeEndDateInfo)

private:
    void OnActivated() override
    {
        if (!CheckActiveLanguage() || !CheckActivePlatform() || !CheckActiveDate())
            Owner().SetActive(false);
    }

    bool CheckActiveLanguage() const
    {
        return activeLanguage.empty() ||
               std::ranges::count(activeLanguage, LocalizedManager::Instance()->CurLanguage());
    }

    bool CheckActivePlatform() const
    {
        return activePlatform.empty() || std::ranges::count(activePlatform, World::Current().platform.facts.system);
    }

    bool CheckActiveDate() const
    {
        const UtcTime now = World::Current().UtcNow();
        return !useActiveDateTime || (activeStartDateInfo.Time() <= now && now <= activeEndDateInfo.Time());
    }
};

/// Keeps a rectangle that fits its content at least as large as its parent.
class LayoutElement_SVC : public Widget<Component> {
public:
    bool minWidthMatchParent = false;
    bool minHeightMatchParent = false;
    FIELDS(minWidthMatchParent, minHeightMatchParent)

private:
    void Tick() override
    {
        const Rect* parent = Owner().Parent() ? Owner().Parent()->FindAbove<Rect>() : nullptr;
        if (parent && minWidthMatchParent && Area().Placed().width != parent->Size().x)
            Area().Change().width = parent->Size().x;
        if (parent && minHeightMatchParent && Area().Placed().height != parent->Size().y)
            Area().Change().height = parent->Size().y;
    }
};

COMPONENT(UIMouseClickSound);
COMPONENT(CustomBtnClick);
COMPONENT(CustomActiveSet);
COMPONENT(LayoutElement_SVC);

namespace Scripts {

/// Lets the slider on its object set the volume of one sound, or of a whole category, without storing it.
class AudioManager : public Component {
public:
    void SetLevel(float sliderValue) const
    {
        Sounds& sounds = Service<Sounds>();
        sound.empty() ? sounds.SetCategoryVolume(category, sliderValue) : sounds.SetVolume(sound, sliderValue);
    }

    std::string sound;
    std::string category = "music"; ///< Counts if no sound is given.
    FIELDS(sound, category)

private:
    void OnCreated() override
    {
        if (Slider* slider = Owner().Get<Slider>())
            slider->onChanged.Listen(*this, [this](float value) { SetLevel(value); });
    }
};

COMPONENT(AudioManager);

} // namespace Scripts
} // namespace
} // namespace game
