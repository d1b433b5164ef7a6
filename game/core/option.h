#pragma once

#include <string_view>

namespace game {

/// What the player may choose on the settings page, for `PrefsUtil`.
template <class T>
struct Option {
    std::string_view key; ///< As it is stored.
    T usual;              ///< Until the player has chosen.
};

} // namespace game
