#pragma once

#include "gallery/gallery.h"

namespace gallery {

/// Fills the list on its object with names, of which one is chosen.
class Chooser : public Component {
public:
    using Handler = std::function<void(const std::string& name)>;

    /// None is chosen at first. The handler hears of every click, also on the name that is chosen already.
    void Offer(std::vector<std::string> names, Handler onChosen);
    /// As a click does.
    void Choose(std::string name);
    /// The first of all if this one is not offered, and nothing if there are none.
    void StartWith(std::string_view name = "");

private:
    std::vector<std::string> names;
    std::string chosen;
    Handler onChosen;
};

/// The names of the mounted assets that begin and end so, without the suffix. Numbers in them count up as numbers.
std::vector<std::string> AssetNames(std::string_view prefix, std::string_view suffix);

/// "item2" before "item10".
std::vector<std::string> InNaturalOrder(std::vector<std::string> names);
/// A name without the number at its end.
std::string_view StemOf(std::string_view name);

} // namespace gallery
