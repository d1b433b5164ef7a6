/*
 * Keeps one window of each kind in uiData and the open popups, lowest first, in stack. LoadUI has
 * to make a window before it can be shown; ShowPopup and ShowCanvas then show it through its
 * Initialize hook and stack it if asked. The closing methods take a window off the stack before
 * they run its Close hook and hide it, so the hook already sees the stack without it. Closing only
 * hides: DeleteUnusedUI destroys, after which the kind must be loaded again.
 */
#include "game/ui/window_stack.h"

#include "engine/asset/assets.h"
#include "engine/draw/drawable.h"
#include "engine/scene/template.h"
#include "game/core/audio_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// Each stacked popup has a band of sorting orders to itself.
constexpr int FirstBand = 120;
constexpr int BandWidth = 20;

constexpr std::array ShownBesideChat{UIType::PopupSystem, UIType::PopupToast, UIType::PopupChatBlock,
                                     UIType::PopupSystemAlarm};
/// Their layouts put them over every band, so they would hide a popup that opens by itself.
constexpr std::array ClosedByPopups{UIType::PopupChatBlock, UIType::PopupTooltip};

/// A window is made only once, and its template is nearly as large as itself, so the assets don't keep it.
std::shared_ptr<const Template> ReadLayout(std::string_view name)
{
    try {
        if (const auto text = Service<Assets>().Bytes(fmt::format("{}{}", name, Template::Suffix)))
            return std::make_shared<const Template>(name, *text);
    } catch (const std::exception&) {
        // Loading it in the usual way reports what is wrong.
    }
    return Load<Template>(name);
}

// Close runs while the window is still active. The reference is tested again afterwards, in case
// the hook has destroyed the window.
void CloseAndHide(const Ref<Object>& window)
{
    if (UIBase* base = window ? window->Get<UIBase>() : nullptr)
        base->Close();
    if (window)
        window->SetActive(false);
}

} // namespace

// One that nobody has filled in has no root and counts as shut. Whoever sets root must set close
// as well, as it is called without a test.
bool Dismissible::CloseIfOpen(bool atOnce) const
{
    if (!root || !root->IsActiveSelf())
        return false;
    close(atOnce);
    return true;
}

void WindowStack::LoadUI(UIType type, bool dontRemove)
{
    // For a window that is already there nothing changes, not even its dontRemove.
    const auto layout = IsLoaded(type) ? nullptr : ReadLayout(NameOf(type));
    if (!layout)
        return;
    UIData& slot = uiData[type] = {.window = layout->Instantiate(windowsRoot.Get(), false), .dontRemove = dontRemove};
    // The orders are noted before ShowPopup overwrites them, so that each opening computes from
    // the designed values and not from the last result.
    for (Canvas* canvas : slot.window->FindAll<Canvas>())
        slot.designedOrders.emplace_back(canvas, canvas->order);
}

void WindowStack::ReportWrongClass(UIType type, const std::type_info& wanted)
{
    LogError("The layout {} has no {} at its top", NameOf(type), TypeName(wanted));
}

Object* WindowStack::WindowOf(UIType type) const
{
    const auto slot = uiData.find(type);
    return slot == uiData.end() ? nullptr : slot->second.window.Get();
}

// A kind without a layout is passed over in silence; a window of the wrong class is reported by
// FindComponent.
void WindowStack::Show(UIType type)
{
    if (UIBase* window = FindComponent(type))
        window->Initialize();
    else if (!IsLoaded(type) && Service<Assets>().Has<Template>(NameOf(type)))
        LogError("{} cannot be shown, because no scene has loaded it", NameOf(type));
}

void WindowStack::ShowPopup(UIType type, OpenOptions options)
{
    // The chat goes first, or it would bring back the stick that the popup hides.
    if (IsLoaded(type) && std::ranges::count(ShownBesideChat, type) == 0) {
        chatPanel.CloseIfOpen();
        // A tooltip that is opened anew is closed here too, and so loses its old place on the
        // stack.
        for (const UIType lying : ClosedByPopups)
            CloseUI(lying);
    }
    Show(type);
    if (!IsLoaded(type))
        return;

    const UIData& slot = uiData[type];
    for (const auto& [canvas, designed] : slot.designedOrders)
        if (options.isSorting && canvas)
            canvas->order = FirstBand + BandWidth * StackUICount() + designed % BandWidth;
    if (options.isStack && std::ranges::count(stack, slot.window) == 0)
        stack.push_back(slot.window);
}

void WindowStack::ShowCanvas(UIType type, bool isStack, bool hidesTop)
{
    Object* const window = WindowOf(type);
    // This comes before the new window is stacked, while back() is still the old top. A canvas
    // that is itself on top is not hidden, and the old top gets no Close, since it is to come
    // back.
    if (window && isStack && hidesTop && !stack.empty() && stack.back() && stack.back().Get() != window)
        stack.back()->SetActive(false);
    Show(type);
    if (window && isStack)
        RegisterStackUI(*window);
}

void WindowStack::CloseUI(UIType type)
{
    const Ref<Object> window = WindowOf(type);
    // This removes every entry of the window, as ShowCanvas may have stacked it more than once.
    std::erase(stack, window);
    CloseAndHide(window);
}

void WindowStack::CloseStackUI()
{
    if (stack.empty())
        return;
    CloseAndHide(Pop());
    PlaySound(Sfx::Click);
}

void WindowStack::CloseStackUI(Object& popup)
{
    std::erase(stack, Ref(popup));
    CloseAndHide(popup);
    PlaySound(Sfx::Click);
}

void WindowStack::CloseStackSystemPopup()
{
    if (stack.empty())
        return;
    CloseAndHide(Pop());
    // The window is only made active again, without Initialize, so it is not set up anew.
    if (!stack.empty() && stack.back())
        stack.back()->SetActive(true);
}

void WindowStack::CloseAllStack()
{
    // With A below B, B closes, A comes back for a moment, and then A closes too, so each gets its
    // Close.
    while (!stack.empty())
        CloseStackSystemPopup();
}

Ref<Object> WindowStack::Pop()
{
    const Ref<Object> top = stack.back();
    stack.pop_back();
    return top;
}

void WindowStack::DeleteUnusedUI()
{
    // The entry stays in the map with a dead reference, so IsLoaded turns false and LoadUI can
    // fill it again.
    for (const auto& [type, slot] : uiData)
        if (slot.window && !slot.window->IsActiveSelf() && !slot.dontRemove)
            slot.window->Destroy();
}

} // namespace game
