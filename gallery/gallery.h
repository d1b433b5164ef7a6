#pragma once

#include "engine/app/world.h"

/// A program of its own in which every widget, figure, effect and sound can be seen and tried.
namespace gallery {

using namespace engine;

void Boot(World& world);

} // namespace gallery
