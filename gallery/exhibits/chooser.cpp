/*
 * Shows a set of names as rows of buttons and reports the chosen one to a handler. A click goes
 * from the row up to the chooser above it, which notes the name, redraws the rows and then calls
 * the handler. The functions below gather asset names and sort them for such lists.
 */
#include "gallery/exhibits/chooser.h"

#include "engine/asset/assets.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"

namespace gallery {
namespace {

/// A row of a chooser. Its object bears the name that it shows.
class Choice : public Component {
public:
    void Show(const std::string& name, bool chosen)
    {
        Owner().name = name;
        Button& button = *Owner().Get<Button>();
        button.SetText(Raw(name));
        button.SetLook(chosen ? "innerTabOn" : "innerTab");
    }

private:
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [this] { Owner().FindAbove<Chooser>()->Choose(Owner().name); });
    }
};

} // namespace

GALLERY_COMPONENT(Choice);
GALLERY_COMPONENT(Chooser);

void Chooser::Offer(std::vector<std::string> newNames, Handler handler)
{
    names = std::move(newNames);
    onChosen = std::move(handler);
    // Cleared before the rows are shown, since each compares its name with it.
    chosen.clear();
    Owner().Get<ListView>()->Show<Choice>(
        names.size(), [this](Choice& row, int index) { row.Show(names[index], names[index] == chosen); });
}

// The name is taken by value because a row passes its own object's name, which the refresh may
// rewrite.
void Chooser::Choose(std::string name)
{
    chosen = std::move(name);
    Owner().Get<ListView>()->Refresh();
    onChosen(chosen);
}

void Chooser::StartWith(std::string_view name)
{
    if (!names.empty())
        Choose(std::ranges::count(names, name) > 0 ? std::string(name) : names.front());
}

std::vector<std::string> AssetNames(std::string_view prefix, std::string_view suffix)
{
    std::vector<std::string> names = Service<Assets>().NamesEndingIn(suffix);
    // A dot is left of a longer suffix, which is another kind's.
    std::erase_if(names,
                  [&](const std::string& name) { return !name.starts_with(prefix) || name.find('.') != name.npos; });
    return InNaturalOrder(std::move(names));
}

std::vector<std::string> InNaturalOrder(std::vector<std::string> names)
{
    // Compares the stem, then the length, then the text: "item2" and "item10" share "item", and
    // the shorter comes first.
    std::ranges::sort(names, {}, [](std::string_view name) { return std::tuple(StemOf(name), name.size(), name); });
    return names;
}

std::string_view StemOf(std::string_view name)
{
    // For a name of digits alone the search finds nothing, and npos + 1 wraps to 0: the stem is
    // empty.
    return name.substr(0, name.find_last_not_of("0123456789") + 1);
}

} // namespace gallery
