/*
 * Ties the page's controls to stored options by way of two tables and a Bind overload for each. A
 * binding first shows the stored value without notifying anyone and only then listens, so filling
 * in the controls neither plays a click nor applies anything. A change by the player is stored
 * before it is applied, so code that reads the option while applying it finds the new value.
 * Graphics quality is handled apart from the tables, and the coupon button runs a routine that
 * keeps it busy.
 */
#include "engine/scene/template.h"
#include "engine/widget/input_field.h"
#include "engine/widget/slider.h"
#include "game/account/account_manager.h"
#include "game/account/bridge/plug_controller.h"
#include "game/account/terms_popup.h"
#include "game/battle/battle_messages.h"
#include "game/battle/effect_object.h"
#include "game/battle/player.h"
#include "game/chat/chat_panel.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/core/sleep_state.h"
#include "game/hud/prompts.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/refusal.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr StageGate CouponGate{9, "10스테이지 이후 사용가능합니다.", Sfx::Error};
constexpr double RefusalPause = 0.1;

// Each option names its control in the layout. One without `apply` is read whenever it is needed.

struct SliderRow {
    std::string_view control;
    Option<float> option;
    // Called without a null check, so every slider row must have one.
    void (*apply)(float value);
};

// Listeners hold references to the rows, so both tables must outlast the page.
constexpr SliderRow Sliders[] = {
    {"Music", PrefsKey::MusicVolume, [](float volume) { AudioManager::Instance()->SetBGMVolume(volume); }},
    {"Sounds", PrefsKey::EffectVolume, [](float volume) { AudioManager::Instance()->SetSfxVolume(volume); }},
    {"Zoom", PrefsKey::CameraZoom, [](float added) { Publish(SettingType::CameraZoom, added); }},
};

/// Stored as the number of the tab that is chosen; a switch is 0 or 1.
struct ChoiceRow {
    std::string_view control;
    Option<int> option;
    void (*apply)(int choice) = nullptr;
};

// Tab positions are what is saved, so reordering a control's tabs changes the meaning of what
// players have stored.
constexpr ChoiceRow Choices[] = {
    {"Push", PrefsKey::PushNotices,
     [](int choice) { KelvoPlus::KPPlugController::Instance()->SetPushAllow(choice == 1); }},
    {"Chat", PrefsKey::ChatButton, [](int) { Hud<ChatPanel>().CloseChatPanel(); }},
    {"Stick", PrefsKey::JoystickType, [](int choice) { UIManager::Instance()->SetActiveSnapControl(choice == 0); }},
    {"HitEffects", PrefsKey::EffectVisible},
    {"PetEffects", PrefsKey::PetEffectVisible},
    {"DieEffects", PrefsKey::DieEffectVisible},
    {"DamageNumbers", PrefsKey::DamageVisible},
    {"SleepTime", PrefsKey::SleepTime, [](int) { RestartSleepCountdown(); }},
    {"MeasuringTime", PrefsKey::OfflineKillTime},
    {"ForceEffect", PrefsKey::ForceEffect, [](int) { Publish(Register::OroraRefresh); }},
};

/// By their tabs.
constexpr std::array GraphicTypes{GraphicType::Low, GraphicType::Normal, GraphicType::High};

/// The side page with the options, the coupon, and all that concerns the account.
class UIElement_Setting : public UIBase {
public:
    /// What the player has not chosen depends on the device, so the tabs show what is in force.
    void Open() override
    {
        // A current type of High selects tab 2, and one that is not in the list falls back to tab
        // 1, Normal. Nobody is notified, or else the device's default would be saved as the
        // player's choice.
        const auto found = std::ranges::find(GraphicTypes, GameManager::Instance()->currGraphicType);
        graphics->Select(found == GraphicTypes.end() ? 1 : found - GraphicTypes.begin(), Notify::Nobody);
    }

    VIEWS(tabs, graphics, couponInput, couponCompleteBtn)

private:
    void OnCreated() override
    {
        for (const SliderRow& row : Sliders)
            Bind(row);
        for (const ChoiceRow& row : Choices)
            Bind(row);
        graphics->onChanged.Listen(*this, [](int tab) {
            // The type's own number is saved here, not the tab's as in the tables.
            PrefsUtil::SetInt(PrefsKey::Graphics, static_cast<int>(GraphicTypes[tab]));
            GameManager::Instance()->SetGraphicType(GraphicTypes[tab]);
            PlaySound(Sfx::Click);
        });
        tabs->onChanged.Listen(*this, [](int) { PlaySound(Sfx::Click); });

        couponCompleteBtn->OnBusyClick(*this, [this] { return SendCoupon(couponInput->Value()); });
        Bind("CouponBox", [] {
            if (CouponGate.Admit())
                ShowInputCouponPopup();
        });
        Bind("Terms", [] { ShowTerms(true); });
        Bind("CustomerCenter", [] { AccountManager::Instance()->RODI_OpenCS(); });
        Bind("Community", ShowCafe);
    }

    template <class T = Object>
    View<T> Control(std::string_view name)
    {
        View<T> view;
        ViewBinder(Owner()).Bind(name, view);
        return view;
    }

    void Bind(std::string_view button, void (*action)())
    {
        Control<Button>(button)->onClick.Listen(*this, [action] {
            PlaySound(Sfx::Click);
            action();
        });
    }

    void Bind(const SliderRow& row)
    {
        const View<Slider> slider = Control<Slider>(row.control);
        slider->SetValue(PrefsUtil::Get(row.option), Notify::Nobody);
        slider->onChanged.Listen(*this, [&row](float value) {
            PrefsUtil::Set(row.option, value);
            row.apply(value);
        });
    }

    void Bind(const ChoiceRow& row)
    {
        const auto choose = [&row](int choice) {
            PlaySound(Sfx::Click);
            PrefsUtil::Set(row.option, choice);
            if (row.apply)
                row.apply(choice);
        };
        // The layout decides: an object with a ToggleGroup offers several tabs, otherwise the name
        // must belong to a single toggle, where 1 is on and 0 is off.
        if (ToggleGroup* group = Control(row.control)->Get<ToggleGroup>()) {
            group->Select(StoredChoice(row.option, group->Toggles().size()), Notify::Nobody);
            group->onChanged.Listen(*this, choose);
        } else {
            const View<Toggle> toggle = Control<Toggle>(row.control);
            toggle->SetOn(StoredChoice(row.option, 2) == 1, Notify::Nobody);
            toggle->onChanged.Listen(*this, choose);
        }
    }

    /// A value that stands for no choice is forgotten, so that the game does what the page shows.
    static int StoredChoice(const Option<int>& option, size_t choiceCount)
    {
        // The cast turns a negative number into a huge one, so one comparison catches both ends.
        // With three tabs, a stored 3 or -1 is removed, while 0 to 2 stay.
        if (static_cast<size_t>(PrefsUtil::Get(option)) >= choiceCount)
            MainSettings().Remove(option.key);
        // Read again, because the stored value may just have been removed.
        return PrefsUtil::Get(option);
    }

    /// The button stays shut until the server has answered.
    static Routine SendCoupon(std::string coupon)
    {
        // Asked once and kept for both tests below, so a player who isn't admitted doesn't get the
        // message about an empty coupon too.
        const bool isAdmitted = CouponGate.Admit();
        if (isAdmitted && !coupon.empty()) {
            PlaySound(Sfx::Click);
            // The redemption runs as a routine of UIManager, not of this page, and waiting for its
            // end is what keeps the button shut.
            co_return co_await UIManager::Instance()->Start(RedeemCoupon(coupon)).Finished();
        }
        if (isAdmitted)
            TellRefusal("쿠폰을 입력해주세요");
        // Without this pause a refused click would free the button at once.
        co_await Seconds(RefusalPause);
    }

    View<ToggleGroup> tabs, graphics;
    View<InputField> couponInput;
    View<Button> couponCompleteBtn;
};

} // namespace

COMPONENT(UIElement_Setting);

} // namespace game
