/*
 * Shows short messages in two ways. The toast layer lends an item from a pool for each message,
 * and the item runs its own routine: it waits, rises, fades and then reports back to be returned.
 * The last one returned closes the layer. The alarm is a single banner that hides itself after its
 * time.
 */
#include "game/ui/toast.h"

#include "engine/asset/assets.h"
#include "engine/scene/tween.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr std::string_view ToastLayout = "ToastItem";
constexpr int ToastsMadeInAdvance = 6;
constexpr float ToastStartY = -113;
constexpr float ToastEndY = -63;
constexpr double AlarmSeconds = 1;

/// One line that waits, then rises and fades.
class ToastItem : public Component {
public:
    Routine Show(Text text, double customDuration, std::function<void()> onGone)
    {
        message->SetText(std::move(text));
        if (customDuration > 0)
            duration = customDuration;

        // A pooled item may come back raised and transparent from its last use, so it is reset
        // before the wait.
        Rise(0);
        co_await Seconds(delay);
        co_await Animate(duration, Ease::OutQuad, [this](float share) { Rise(share); });
        onGone();
    }

    double delay = 2;
    double duration = 0.6; ///< A custom one stays with this item.
    FIELDS(delay, duration)
    VIEWS(root, message)

private:
    void Rise(float share)
    {
        // Halfway, at a share of 0.5, y is -88 and the opacity 0.5. Rounding keeps the text on
        // whole units.
        root->MoveTo({0, std::round(std::lerp(ToastStartY, ToastEndY, share))});
        Owner().opacity = 1 - share;
    }

    View<Rect> root;
    View<Label> message;
};

} // namespace

COMPONENT(ToastItem);
COMPONENT(UIPopup_Toast);
COMPONENT(UIPopup_SystemAlarm);

void UIPopup_Toast::OnCreated()
{
    isDisabledJoyStick = false;
    items = panel->Add<Pool>();
    if (auto layout = Load<Template>(ToastLayout))
        items->Stock(std::move(layout), {.size = ToastsMadeInAdvance});
}

void UIPopup_Toast::ShowToast(Text message, double customDuration)
{
    const Loan toast = items->Spawn(ToastLayout);
    // Without an item to show, the message is dropped.
    if (ToastItem* item = toast ? toast->Get<ToastItem>() : nullptr)
        item->Start(item->Show(std::move(message), customDuration, [this, item] { ActionToastDespawn(item->Owner()); }),
                    Step::Frame, EndsOn::Deactivation);
}

void UIPopup_Toast::ActionToastDespawn(Object& toast)
{
    // Goes first, so that the count below no longer includes this toast.
    Pool::Despawn(toast);
    if (items->CountOut(ToastLayout) == 0)
        UIManager::Instance()->CloseUI(UIType::PopupToast);
}

void UIPopup_Toast::OnDeactivated()
{
    // The layer may close while toasts are still out, so they are all taken back here.
    items->DespawnAll();
}

Routine UIPopup_SystemAlarm::StartAlarm(Text alarm)
{
    message->SetText(std::move(alarm));
    banner->Play("in");
    co_await Seconds(AlarmSeconds);
    SetActive(false);
}

} // namespace game
