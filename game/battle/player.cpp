#include "game/battle/player.h"

#include "engine/app/input.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/joystick.h"
#include "game/battle/battle_messages.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/held_button.h"
#include "game/hud/hud_messages.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// With only up or down held he drifts this much to the left, and so faces that way.
constexpr float KeyDrift = -0.01f;

/// On the camera that follows the player: it obeys his setting, whichever hero it follows.
struct Zoom : Component {
    void OnCreated() override
    {
        usualSize = Owner().Get<Camera>()->orthographicSize;
        Subscribe<float>(*this, SettingType::CameraZoom, [this](float added) { Apply(added); });
    }

    void Apply(float added) const
    {
        Camera& camera = *Owner().Get<Camera>();
        // The setting's far end is where the whole height of a low map is seen, and nothing beyond it.
        const float room = camera.bounds ? camera.bounds->Size().y / 2 - usualSize : 1;
        camera.orthographicSize = usualSize + (added > 0 ? added * std::clamp(room, 0.f, 1.f) : added);
    }

    float usualSize = 0;
};

} // namespace

COMPONENT(Player);

const TableData::OroraInfo* Player::WornOrora()
{
    for (const GameData::Orora& orora : DataManager::Instance()->ororaList)
        if (orora.own)
            return TableManager::Instance()->ororaInfoData.GetOrora(orora.code, orora.level);
    return nullptr;
}

void Player::ShowForce(const TableData::OroraInfo* orora)
{
    figure->ShowForce(PrefsUtil::Get(PrefsKey::ForceEffect) == 1 ? orora : nullptr);
}

void Player::OnStarted()
{
    const auto showName = [this] { figure->SetName(Raw(DataManager::Instance()->account.nick)); };
    Subscribe(*this, PlayerInfoChange::NickName, showName);
    showName();

    const auto showForce = [this] { ShowForce(WornOrora()); };
    Subscribe(*this, Register::OroraRefresh, showForce);
    showForce();

    TakeCamera();
}

void Player::TakeCamera()
{
    Camera* camera = Camera::Main();
    if (!camera)
        return;
    camera->follow = Owner();
    camera->Owner().GetOrAdd<Zoom>().Apply(Rules().cameraZoom.value_or(PrefsUtil::Get(PrefsKey::CameraZoom)));
}

Vec2 Player::ReadSteering()
{
    // An avatar may be there before the HUD.
    if (!joystick)
        joystick = UIManager::Instance()->Owner().Find<Joystick>();
    if (joystick && joystick->Direction() != Vec2{})
        return joystick->Direction();
    const Vec2 keys = Service<Input>().Axes();
    if (keys == Vec2{} || (joystick && !IsInReach(*joystick)))
        return {};
    return keys.x == 0 ? Vec2{KeyDrift, keys.y} : keys;
}

} // namespace game
