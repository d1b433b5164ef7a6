#include "game/hud/log_manager.h"

#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "game/flow/mode_spec.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr double TickSeconds = 0.15;
constexpr int LifeTicks = 20;
constexpr int FadingTicks = 10; ///< They end one tick before the line's life does.

/// A column of lines. A new one enters at the bottom and pushes the others up; each fades when its time is over.
class LogManager : public HudPanel {
public:
    void Add(Text message)
    {
        // The topmost label moves to the bottom, so that the other lines need not be set again.
        std::ranges::rotate(line, line.begin() + 1);
        std::ranges::rotate(life, life.begin() + 1);
        line.back().Owner().SetSiblingIndex(Rows - 1);
        line.back()->SetText(std::move(message));
        SetLife(Rows - 1, LifeTicks);
    }

    VIEWS(line)

private:
    static constexpr size_t Rows = 5;

    void Setup(bool) override
    {
        AllDispose();
        if (CurrentHud().logFades)
            ageing.Restart(Age());
    }

    void AllDispose() override
    {
        ageing.Stop();
        for (size_t row = 0; row < Rows; ++row)
            SetLife(row, 0);
    }

    Routine Age()
    {
        while (true) {
            co_await Seconds(TickSeconds);
            for (size_t row = 0; row < Rows; ++row)
                if (life[row] > 0)
                    SetLife(row, life[row] - 1);
        }
    }

    void SetLife(size_t row, int ticks)
    {
        life[row] = ticks;
        line[row].Owner().opacity = std::min(static_cast<float>(ticks - 1) / FadingTicks, 1.0f);
        line[row].SetActive(ticks > 1);
    }

    std::array<View<Label>, Rows> line;
    std::array<int, Rows> life{};
    RoutineGroup ageing{this};
};

} // namespace

COMPONENT(LogManager);

void ShowLog(Text message)
{
    Hud<LogManager>().Add(std::move(message));
}

} // namespace game
