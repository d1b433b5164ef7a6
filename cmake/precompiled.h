#pragma once

// Compiled once for everything that stands on the engine. Only what nearly every file needs and what seldom changes
// belongs here; a file still includes what it uses.

#include "engine/routine/tween.h"
#include "engine/scene/messages.h"
#include "engine/scene/pool.h"
#include "engine/scene/scene.h"
#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"

#include <algorithm>
#include <any>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fmt/format.h>
#include <ranges>
#include <set>
#include <span>
#include <unordered_map>
