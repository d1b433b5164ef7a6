#include "gallery/gallery.h"

#include "engine/asset/assets.h"

namespace gallery {

void Boot(World& world)
{
    world.Get<Assets>().MountAllShipped();
}

} // namespace gallery
