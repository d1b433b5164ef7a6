#include "game/battle/map_binding.h"

#include "engine/app/world.h"
#include "engine/draw/pictures.h"
#include "engine/scene/template.h"

namespace game {
namespace {

/// Of all the places that the maps in the pool wear, only this one is held as pictures.
struct ShownPlace {
    std::string atlas;
};

} // namespace

COMPONENT(MapBinding);

void MapBinding::Dress(int64_t mapCode)
{
    const std::string name = fmt::format("Place{}", mapCode);
    std::string& shown = Service<ShownPlace>().atlas;
    if (const std::string before = std::exchange(shown, "Atlas" + name); !before.empty() && before != shown)
        Service<Pictures>().Forget(before);

    if (place && place->name == name)
        return;
    if (place)
        place->Destroy();
    place = Instantiate(name, &Owner());
}

} // namespace game
