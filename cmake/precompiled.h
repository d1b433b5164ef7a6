/*
 * Gathers the headers that most code on the engine needs, so that they are parsed once. The
 * function at the end uses common containers, engine types and settings calls, which makes the
 * compiler generate their code along with these headers.
 */
#pragma once

// Compiled once for everything that stands on the engine. Only what nearly every file needs and what seldom changes
// belongs here; a file still includes what it uses.

#include "engine/app/event.h"
#include "engine/app/world.h"
#include "engine/asset/assets.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/record/json.h"
#include "engine/record/msgpack.h"
#include "engine/routine/task.h"
#include "engine/scene/messages.h"
#include "engine/scene/pool.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/scene/view.h"
#include "engine/store/settings.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "engine/widget/rect.h"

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

/// Never called. The templates that it uses are instantiated here, once, and not again in every file.
inline void InstantiateCommonTemplates()
{
    // Takes the types from the tuple's pointer and, for each, writes out copying, assigning,
    // moving and default construction, so that these members are instantiated. A type in the list
    // must therefore support all four.
    const auto useAsMember = []<class... T>(std::tuple<T...>*) {
        (
            [](T& value) {
                T copy = value;
                value = copy;
                value = T(std::move(copy));
                value = T();
            }(*std::make_unique<T>()),
            ...);
    };
    using std::optional, std::string, std::vector;
    // The null pointer only carries the types; it is not dereferenced, and no such tuple is ever
    // made. A further type to be shared is simply added to this list.
    useAsMember(
        static_cast<std::tuple<
            optional<string>, optional<int>, optional<int64_t>, optional<float>, optional<double>,
            optional<std::string_view>, optional<engine::Vec2>, vector<string>, vector<std::string_view>, vector<int>,
            vector<int64_t>, vector<size_t>, vector<float>, vector<double>, std::map<string, string>,
            std::function<void()>, vector<std::function<void()>>, engine::Text, vector<engine::Text>,
            engine::Ref<engine::Object>, vector<engine::Ref<engine::Object>>, vector<engine::Loan>>*>(nullptr));

    // Only the types matter in these calls, since none of them is run: each type read or written
    // has its own instance. The keys and values are there to make the lines compile.
    engine::PlainSettings().Get<int>("");
    engine::PlainSettings().Get<float>("");
    engine::PlainSettings().Get<int64_t>("");
    engine::PlainSettings().Get<double>("");
    engine::PlainSettings().Get<bool>("");
    engine::PlainSettings().Get<string>("");
    engine::PlainSettings().Set("", int64_t{});
    engine::PlainSettings().Set("", 0.0);
    engine::PlainSettings().Set("", string());
    engine::Service<engine::Assets>().Load<engine::Template>("");
    engine::Service<engine::Scene>();
}
