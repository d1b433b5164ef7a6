#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "gallery/gallery.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace gallery {
namespace {

using game::GameData::Skill;

game::OwnedList<Skill>& Owned()
{
    return game::DataManager::Instance()->skillList;
}

/// The list of a player who has every skill, with the popups that it opens, and the shorter `SkillPop`.
class SkillsPage : public Component {
public:
    VIEWS(skills, registerSkill)

private:
    void OnCreated() override
    {
        ownedBefore = Owned();
        Owned() = {}; // One that was never loaded is not saved either.
        for (const Skill& skill : game::InitSkillData(*game::TableManager::Instance()))
            Owned().Add({.code = skill.code, .own = true, .level = 1});
        registerSkill->onClick.Listen(*this, [] { game::Publish(game::Register::Skill); });
    }

    void OnStarted() override { skills->Open(); }

    void OnDestroyed() override
    {
        if (World::Current().IsTearingDown())
            return;
        game::UIManager::Instance()->CloseAllStack();
        Owned() = ownedBefore;
    }

    View<game::UIBase> skills;
    View<Button> registerSkill;
    game::OwnedList<Skill> ownedBefore;
};

GALLERY_COMPONENT(SkillsPage);

} // namespace
} // namespace gallery
