#include "programs/week/sights.h"

#include "game/hud/side_menu.h"
#include "game/ui/ui_type.h"

#include <fmt/ranges.h>

namespace week {
namespace {

constexpr int MostLure = 6;
constexpr float AppealOfLure = 0.3f;
constexpr float AppealOfUntried = 4;

template <class Enum>
std::vector<Enum> UpTo(Enum last)
{
    std::vector<Enum> all;
    for (int value = 0; value <= static_cast<int>(last); ++value)
        all.push_back(static_cast<Enum>(value));
    return all;
}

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
            return entry.second.presses && entry.first.find(window + '/') != window.npos;
        };
        if (std::ranges::none_of(widgetsByPath, isInside))
            missed.push_back(window);
    };
    for (const SceneType scene : UpTo(SceneType::DamageMeterScene))
        if (scene > SceneType::TitleScene && !scenes.contains(scene))
            missed.push_back(NameOf(scene));
    for (const UIType type : UpTo(UIType::PopupMyInfo))
        if (NameOf(type).starts_with("Popup"))
            expectPressIn(NameOf(type));
    for (const SidePage page : UpTo(SidePage::EventQuest))
        expectPressIn("SidePage" + NameOf(page));
    fmt::print("never acted in: {}\n", fmt::join(missed, " "));
}

} // namespace week
