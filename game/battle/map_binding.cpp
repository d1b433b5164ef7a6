/*
 * Changes the scenery of a stage's map. Dress has the new place's pictures prepared, drops those
 * of the place shown before, and replaces the scenery object only if its name differs.
 */
#include "game/battle/map_binding.h"

#include "engine/app/world.h"
#include "engine/draw/pictures.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/scene/template.h"

namespace game {
namespace {

/// Of all the places that the maps in the pool wear, only this one is held as pictures.
struct ShownPlace {
    std::string atlas;
};

std::string AtlasOf(int64_t mapCode)
{
    return fmt::format("AtlasPlace{}", mapCode);
}

} // namespace

COMPONENT(MapBinding);

void MapBinding::Prepare(int64_t mapCode)
{
    Service<Pictures>().Prepare(AtlasOf(mapCode));
}

void MapBinding::Prepare(const Object& map)
{
    if (const auto* scenery = map.Find<SpriteRenderer>())
        Service<Pictures>().Prepare(scenery->sprite.atlas);
}

void MapBinding::Dress(int64_t mapCode)
{
    Prepare(mapCode);
    std::string& shown = Service<ShownPlace>().atlas;
    // The record is a service, not a member, so it holds across maps. Going from 3 to 5 forgets
    // AtlasPlace3; 5 to 5, or an empty record, forgets nothing.
    if (const std::string before = std::exchange(shown, AtlasOf(mapCode)); !before.empty() && before != shown)
        Service<Pictures>().Forget(before);

    const std::string name = fmt::format("Place{}", mapCode);
    if (place && place->name == name)
        return;
    if (place)
        place->Destroy();
    place = Instantiate(name, &Owner());
}

} // namespace game
