#pragma once

#include "engine/app/world.h"
#include "engine/scene/template.h"

/// Layouts call it "Gallery.Name", so that the game, with which the gallery is linked, keeps all names for itself.
#define GALLERY_COMPONENT(Name)                                                                                        \
    static const ::engine::ComponentKind kindOf##Name("Gallery." #Name, std::type_identity<Name>{})

/// A program of its own in which every widget, figure, effect and sound can be seen, and every call of the services
/// tried.
namespace gallery {

using namespace engine;

/// Shows the menu, from which the pages are opened.
void Boot(World& world);

} // namespace gallery
