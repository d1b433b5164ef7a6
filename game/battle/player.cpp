#include "game/battle/player.h"

#include "engine/app/input.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/joystick.h"
#include "game/battle/battle_messages.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/hud_messages.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// With only up or down held he drifts this much to the left, and so faces that way.
constexpr float KeyDrift = -0.01f;

/// None if the player has switched the glow off.
const TableData::OroraInfo* WornOrora()
{
    if (PrefsUtil::GetInt(PrefsKey::ForceEffect, 1) == 1)
        for (const GameData::Orora& orora : DataManager::Instance()->ororaList)
            if (orora.own)
                return TableManager::Instance()->ororaInfoData.GetOrora(orora.code, orora.level);
    return nullptr;
}

} // namespace

COMPONENT(Player);

void Player::OnCreated()
{
    Fighter::OnCreated();
    joystick = UIManager::Instance()->Owner().Find<Joystick>();
}

void Player::OnStarted()
{
    const auto showName = [this] { figure->SetName(Raw(DataManager::Instance()->account.nick)); };
    Subscribe(*this, PlayerInfoChange::NickName, showName);
    showName();

    const auto showForce = [this] { figure->ShowForce(WornOrora()); };
    Subscribe(*this, Register::OroraRefresh, showForce);
    showForce();

    TakeCamera();
}

void Player::TakeCamera()
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    camera->follow = Owner();

    const auto zoom = [camera, usualSize = camera->orthographicSize](float added) {
        if (!camera)
            return;
        // The setting's far end is where the whole height of a low map is seen, and nothing beyond it.
        const float room = camera->bounds ? camera->bounds->Size().y / 2 - usualSize : 1;
        camera->orthographicSize = usualSize + (added > 0 ? added * std::clamp(room, 0.f, 1.f) : added);
    };
    Subscribe<float>(*this, SettingType::CameraZoom, zoom);
    zoom(Rules().cameraZoom.value_or(PrefsUtil::GetFloat(PrefsKey::CameraZoom)));
}

Vec2 Player::ReadSteering()
{
    if (joystick && joystick->Direction() != Vec2{})
        return joystick->Direction();
    const Vec2 keys = Service<Input>().Axes();
    return keys.x == 0 && keys.y != 0 ? Vec2{KeyDrift, keys.y} : keys;
}

} // namespace game
