/*
 * Helps screens to choose a layout that exists, to turn the player away from a locked feature, and
 * to cycle ring thumbnails.
 */
#include "game/ui/screen_helpers.h"

#include "engine/asset/assets.h"
#include "game/data/data_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr std::array FirstRingOfSlot{1, 1, 1, 4, 5, 6};
constexpr int LastRing = 6;
constexpr double RingFadeSeconds = 0.3;
constexpr double RingRestSeconds = 0.1;
constexpr double AtlasRetrySeconds = 0.1;

struct RingTurns {
    std::array<int, FirstRingOfSlot.size()> next = FirstRingOfSlot;
};

} // namespace

std::string LayoutOr(std::string name, std::string usual)
{
    return Service<Assets>().Has<Template>(name) ? std::move(name) : std::move(usual);
}

bool GameUtil::IsMenuLock(MenuLock feature, bool isAlert)
{
    const bool isLocked = DataManager::Instance()->IsMenuLock(feature);
    if (isLocked && isAlert)
        UIManager::Instance()->ShowServerLockMessageBox();
    return isLocked;
}

Routine GameUtil::SetFinalRingStartAnimation(Ref<Image> image, int slot)
{
    // A reference into the shared service, so a new routine goes on where the slot left off. `at`
    // throws for a slot outside 0 to 5.
    int& ring = Service<RingTurns>().next.at(slot);
    while (image) {
        const SpriteName thumbnail{"AtlasThumnail", fmt::format("r_item{}", ring)};
        // Tries the same ring again later; the turn moves on only after a fade has begun.
        if (!HasSprite(thumbnail)) {
            co_await Seconds(AtlasRetrySeconds);
            continue;
        }
        image->CrossFade(FindSprite(thumbnail), RingFadeSeconds);
        // Slot 3 goes 4, 5, 6 and back to 4, while slot 5 stays on 6.
        ring = ring == LastRing ? FirstRingOfSlot[slot] : ring + 1;
        co_await Seconds(RingFadeSeconds + RingRestSeconds);
    }
}

} // namespace game
