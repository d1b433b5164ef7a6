/*
 * Shows how full the laser and missile charges of the player's own pet are. In each frame both
 * charges go to their displays, which redraw only when something in them has changed.
 */
#include "engine/scene/template.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/game_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/hud_panel.h"
#include "game/skills/pet.h"

namespace game {
namespace {

/// How many of the hero's attacks have been counted towards the pet's next laser and its next missiles.
class PetGauges : public HudPanel {
public:
    void Setup(bool) override
    {
        Owner().SetActive(CurrentHud().petGauges);
        // Each setup starts the count anew, also for the arrow, which has no gauge here.
        if (Pet* pet = GameManager::Instance()->pet.Get())
            pet->ClearAllHit();
    }

    VIEWS(laser, missile)

private:
    struct PetGaugeInfo {
        void Show(const Pet::Charge& charge)
        {
            if (std::exchange(shown, charge) == charge)
                return;
            body.SetActive(charge.isOpen);
            if (!charge.isOpen)
                return;
            // An open charge has its skill set, so it may be used from here on.
            icon->SetSprite({"PetSkillAtlas", charge.skill->name});
            // The cast keeps the fraction: 3 of 4 gives 0.75, where whole numbers would give 0.
            gauge->SetValue(static_cast<double>(charge.hitCount) / charge.skill->count);
            gauge.Owner().GetOrAdd<Label>().SetText(Raw(fmt::format("{}/{}", charge.hitCount, charge.skill->count)));
        }

        View<> body;
        View<Image> icon;
        View<Gauge> gauge;
        Pet::Charge shown;
        VIEWS(body, icon, gauge)
    };

    void Tick() override
    {
        const Pet* pet = GameManager::Instance()->pet.Get();
        // Without a pet an empty charge stands in; it is closed, and so hides the gauge.
        laser.Show(pet ? pet->laser : Pet::Charge{});
        missile.Show(pet ? pet->missile : Pet::Charge{});
    }

    PetGaugeInfo laser;
    PetGaugeInfo missile;
};

} // namespace

COMPONENT(PetGauges);

} // namespace game
