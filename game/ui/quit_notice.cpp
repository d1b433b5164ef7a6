/*
 * Waits out a quick save, then puts up a notice that outlives scene loads and shows its way out
 * once the caller's patience has run down.
 */
#include "game/ui/quit_notice.h"

#include "engine/app/scope_guard.h"
#include "engine/routine/waits.h"
#include "engine/scene/template.h"

namespace game {
namespace {

constexpr double QuickSaveSeconds = 0.5;

} // namespace

Routine ShowQuitNotice(double patienceSeconds)
{
    co_await RealSeconds(QuickSaveSeconds);
    const Ref<Object> notice = Instantiate("QuitNotice");
    notice->SurviveSceneLoads();
    // Runs as the routine's frame is destroyed, so stopping the routine is enough.
    const ScopeGuard takeAway([notice] {
        if (notice)
            notice->Destroy();
    });

    co_await RealSeconds(patienceSeconds - QuickSaveSeconds);
    notice->FindNamed("WayOut")->SetActive(true);
    co_await Until([&] { return !notice; });
}

} // namespace game
