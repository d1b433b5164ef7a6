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
constexpr double StartCallbackDelay = 0.2;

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

Object* GameUtil::LoadTemplate(const Template* source, const Object* place)
{
    if (!source || !place)
        return nullptr;
    Object& copy = source->Instantiate(place->Parent());
    copy.position = place->position;
    copy.scale = place->scale;
    if (const Rect* taken = place->Get<Rect>()) {
        Placement& placed = copy.GetOrAdd<Rect>().Change();
        const Placement own = std::exchange(placed, taken->Placed());
        placed.width = own.width ? own.width : placed.width;
        placed.height = own.height ? own.height : placed.height;
        placed.fit = own.fit == Fit::None ? placed.fit : own.fit;
    }
    return &copy;
}

Routine GameUtil::SetFinalRingStartAnimation(Ref<Image> image, int slot)
{
    int& ring = Service<RingTurns>().next.at(slot);
    while (image) {
        const SpriteName thumbnail{"AtlasThumnail", fmt::format("r_item{}", ring)};
        if (!HasSprite(thumbnail)) {
            co_await Seconds(AtlasRetrySeconds);
            continue;
        }
        image->CrossFade(FindSprite(thumbnail), RingFadeSeconds);
        ring = ring == LastRing ? FirstRingOfSlot[slot] : ring + 1;
        co_await Seconds(RingFadeSeconds + RingRestSeconds);
    }
}

COMPONENT(ObjectStateWatcher);

void ObjectStateWatcher::AddCallbackStart(std::function<void()> callback)
{
    callbackStart = std::move(callback);
    if (isStart)
        CallSoon();
}

void ObjectStateWatcher::OnStarted()
{
    isStart = true;
    CallSoon();
}

void ObjectStateWatcher::CallSoon()
{
    CallLater("SendCallbackStart", StartCallbackDelay, [this] {
        // A copy, as it may replace itself.
        if (const std::function<void()> callback = callbackStart)
            callback();
    });
}

} // namespace game
