#pragma once

#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "gallery/equipment/gear.h"

namespace gallery {

/// An item on the colour of its grade, with its level, its stars, and how near it is to being merged.
class ItemCard : public Component {
public:
    void Show(const Item& item);

    VIEWS(back, picture, level, worn, star, copies, ready, locked)

private:
    View<Image> back;
    View<Image> picture;
    View<Label> level;
    View<> worn;
    std::vector<View<>> star;
    View<Gauge> copies;
    View<> ready;
    View<> locked;
};

} // namespace gallery
