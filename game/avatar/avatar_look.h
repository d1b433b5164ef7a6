#pragma once

#include "game/avatar/network_player.h"
#include "game/ui/multi_skin_preview.h"

namespace game {

/// Stands beside a `NetworkPlayer`. The own avatar's tells the room his name, gear, pet, glow and attack speed,
/// whenever they change and to whoever comes; a copy's shows what it is told.
class AvatarLook : public Component {
public:
    bool IsInitSetting() const { return isInitSetting; }

private:
    struct Calls;

    void OnActivated() override;
    void OnStarted() override;
    void LateTick() override;

    // The own avatar's.
    Routine LoadComplete();
    void SetOtherPlayerInit();
    void TellSkin();
    void TellForce();

    // A copy's.
    void SetOtherPlayer(std::string nickName, std::string armorCode, std::string headCode, std::string swordCode,
                        std::string petCode, bool flipX, float attackSpeed, bool isActiveBaseAtkUpgrade);
    void SetOtherPlayerSkin(std::string armorCode, std::string headCode, std::string swordCode, std::string petCode);
    void SetOtherPlayerNickName(std::string nickName);
    void SetOtherPlayerStatData(float attackSpeed, bool isActiveBaseAtkUpgrade);
    void SetParentActiveForceSkin(std::string code, std::string ororaType);
    void SetAllDisableForceSkin() { ShowForce(nullptr); }
    void ShowForce(const TableData::OroraInfo* orora);
    void PlayerInitSettingOK();

    NetworkPlayer* avatar = nullptr;
    WornLook worn;
    bool isInitSetting = false;

    bool owesSetUp = true; ///< However many come in one frame, they are told once.
    Text toldName;
    std::pair<float, bool> toldStats;

    const TableData::OroraInfo* toldOrora = nullptr;
};

} // namespace game
