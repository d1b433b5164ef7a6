/*
 * Boots the gallery in an order that matters: assets are mounted before the tables are pointed at
 * the mounted files, and both come before the scene whose components read them. Last, a listener
 * for touches gives buttons their click.
 */
#include "gallery/gallery.h"

#include "engine/asset/assets.h"
#include "engine/scene/scene.h"
#include "engine/widget/button.h"
#include "game/core/audio_manager.h"
#include "game/core/localized_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace gallery {
namespace {

void ClickOnButtons(Pressable* touched)
{
    // Null and other pressables fail the cast, and a disabled button stays silent.
    if (const auto* button = dynamic_cast<Button*>(touched); button && button->IsInteractable())
        game::PlaySound(game::Sfx::Click);
}

} // namespace

void Boot(World& world)
{
    world.Get<Assets>().MountAllShipped();
    game::TableManager::Instance()->LoadOnFirstUse(game::TableManager::MountedFiles());
    game::LocalizedManager::Instance();

    world.Get<Scene>().Load("Gallery");
    for (const game::UIType window : {game::UIType::PopupSystem, game::UIType::PopupToast})
        game::UIManager::Instance()->LoadUI(window, true);
    world.Get<Pointers>().onTouch.Listen(world.Get<Pointers>(), ClickOnButtons);
}

} // namespace gallery
