/*
 * Rates widgets by how much a press may still reveal, and reports at the end what the players of a
 * run have missed. The counts are shared, so a press by one player makes the widget less appealing
 * to all.
 */
#include "programs/week/sights.h"

#include "game/hud/side_menu.h"
#include "game/ui/ui_type.h"

#include <fmt/ranges.h>

namespace week {
namespace {

// The cap keeps tried widgets below untried ones: one press with six behind it gives 0.5 + 1.8 =
// 2.3, less than 4, whereas twelve uncapped would give 4.1.
constexpr int MostLure = 6;
constexpr float AppealOfLure = 0.3f;
constexpr float AppealOfUntried = 4;

} // namespace

float Sights::Widget::Appeal() const
{
    return presses == 0 ? AppealOfUntried : 1.0f / (1.0f + presses) + AppealOfLure * std::min(untriedBehind, MostLure);
}

void Sights::Print(bool withUntriedWidgets) const
{
    using namespace game;

    for (const auto& [path, complaint] : flawsByPath)
        fmt::print("{} is {}\n", path, complaint);
    for (const auto& [path, widget] : widgetsByPath)
        if (withUntriedWidgets && widget.presses == 0)
            fmt::print("{} was never pressed\n", path);

    std::vector<std::string> missed;
    const auto expectPressIn = [&](const std::string& window) {
        const auto isInside = [&](auto& entry) {
            // The slash ends the name, so a window does not count as visited through a longer name
            // that begins with it.
            return entry.second.presses && entry.first.find(window + '/') != window.npos;
        };
        if (std::ranges::none_of(widgetsByPath, isInside))
            missed.push_back(window);
    };
    for (const std::string_view name : SplitNames(EnumNames(SceneType{})))
        if (const auto scene = FromName<SceneType>(name); scene > SceneType::TitleScene && !scenes.contains(*scene))
            missed.emplace_back(name);
    for (const std::string_view name : SplitNames(EnumNames(UIType{})))
        if (name.starts_with("Popup"))
            expectPressIn(std::string(name));
    for (const std::string_view name : SplitNames(EnumNames(SidePage{})))
        expectPressIn("SidePage" + std::string(name));
    fmt::print("never acted in: {}\n", fmt::join(missed, " "));
}

} // namespace week
