#pragma once

#include "engine/record/record.h"

namespace engine {

/// A name that says which cameras see an object and which queries find it. Comparing two is as cheap as numbers.
class Layer {
public:
    /// The layer "Default".
    Layer() = default;
    Layer(std::string_view name);
    Layer(const char* name) : Layer(std::string_view(name)) {}

    static std::optional<Layer> Parse(std::string_view name) { return Layer(name); }
    std::string ToString() const;

    bool operator==(const Layer&) const = default;

private:
    size_t index = 0;
};

} // namespace engine
