/*
 * Gives each distinct name its place in one list shared under a mutex. Names are only added, so an
 * index stays valid.
 */
#include "engine/scene/layer.h"

#include <algorithm>
#include <mutex>

namespace engine {
namespace {

struct LayerNames {
    std::mutex mutex;
    std::vector<std::string> names{"Default"};
};

LayerNames& Known()
{
    static LayerNames known;
    return known;
}

} // namespace

Layer::Layer(std::string_view name)
{
    auto& [mutex, names] = Known();
    const std::scoped_lock lock(mutex);
    index = std::ranges::find(names, name) - names.begin();
    // An unknown name has got the size as its index, which is where it lands now.
    if (index == names.size())
        names.emplace_back(name);
}

std::string Layer::ToString() const
{
    const std::scoped_lock lock(Known().mutex);
    return Known().names[index];
}

} // namespace engine
