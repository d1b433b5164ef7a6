/*
 * Carries an avatar's name, gear, pet, glow and attack speed from its owner's client to its copies
 * on the others. On the own avatar, events and a comparison in LateTick send calls; on a copy, the
 * handlers of those calls change what is shown. What was last told stays in `worn`, `toldName`,
 * `toldStats` and `toldOrora`, to be compared with or shown again. Whoever enters later is served
 * by a full set-up, followed by the glow.
 */
#include "game/avatar/avatar_look.h"

#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_rules.h"
#include "game/rooms/room_visit.h"
#include "game/skills/pet.h"

namespace game {
namespace {

/// From the moment that the stats are there until the avatar reports that it is set up.
constexpr double SettlingSeconds = 1;

} // namespace

COMPONENT(AvatarLook);

// Each entry ties the name of a call to its handler, so the arguments given to `Send` must match
// that handler's parameters in number and order. Being nested, the struct may name the private
// handlers.
struct AvatarLook::Calls {
    static inline const RoomCall setUp{"SetOtherPlayer", To::Others, From::Controller, &AvatarLook::SetOtherPlayer};
    static inline const RoomCall skin{"SetOtherPlayerSkin", To::Others, From::Controller,
                                      &AvatarLook::SetOtherPlayerSkin};
    static inline const RoomCall name{"SetOtherPlayerNickName", To::Others, From::Controller,
                                      &AvatarLook::SetOtherPlayerNickName};
    static inline const RoomCall stats{"SetOtherPlayerStatData", To::Others, From::Controller,
                                       &AvatarLook::SetOtherPlayerStatData};
    static inline const RoomCall force{"SetParentActiveForceSkin", To::Others, From::Controller,
                                       &AvatarLook::SetParentActiveForceSkin};
    static inline const RoomCall noForce{"SetAllDisableForceSkin", To::Others, From::Controller,
                                         &AvatarLook::SetAllDisableForceSkin};
    // LoadComplete sends this once and SetOtherPlayerInit doesn't repeat it, so it has to be
    // buffered for those who come later.
    static inline const RoomCall isSetUp{"RPC_PlayerInitSettingOK", To::AllBuffered, From::Controller,
                                         &AvatarLook::PlayerInitSettingOK};
};

void AvatarLook::OnActivated()
{
    avatar = Owner().Get<NetworkPlayer>();
    if (avatar->IsMine()) {
        worn = WornLook::OfLocalPlayer();
        return;
    }
    for (MultiSkinPreview* skin : Owner().FindAll<MultiSkinPreview>()) {
        skin->isRemote = true;
        // At a first activation no look has been told yet; at a later one the look last told is
        // put on again.
        skin->SetCustomCombinedSkin(worn);
    }
}

void AvatarLook::OnStarted()
{
    if (!avatar->IsMine())
        // The player's setting switches the glows of all avatars.
        return Subscribe(*this, Register::OroraRefresh, [this] { avatar->ShowForce(toldOrora); });

    // The set-up itself goes out in LateTick, to all the others and not just to the newcomer.
    RoomClient::Main().onPlayerEnteredRoom.Listen(*this, [this](const RoomMember&) { owesSetUp = true; });
    Owner().Find<MultiSkinPreview>()->onWearChanged.Listen(*this, [this] { TellSkin(); });
    Subscribe(*this, List::PetSkill, [this] { TellSkin(); });
    Subscribe(*this, Register::OroraRefresh, [this] { TellForce(); });
    Start(LoadComplete());
}

Routine AvatarLook::LoadComplete()
{
    // As long as the stats are missing the wait goes on, and the avatar isn't reported as set up.
    co_await Until([] { return DataManager::Attr().isLoadedComplete; });
    co_await Seconds(SettlingSeconds);
    Calls::isSetUp.Send(*this);
}

void AvatarLook::LateTick()
{
    if (!avatar->IsMine())
        return;
    // The flag starts out true, so the first LateTick also tells those who are already there. This
    // comes before the two comparisons because it fills `toldName` and `toldStats`, which then
    // match and send nothing a second time.
    if (std::exchange(owesSetUp, false))
        SetOtherPlayerInit();

    if (toldName != avatar->figure->ShownName()) {
        toldName = avatar->figure->ShownName();
        Calls::name.Send(*this, toldName.ToString());
    }
    // With {1, false} told, a speed of 1.5 differs and sends one call; in the next frame the pairs
    // are equal and nothing goes out. A change of the buff alone is told too.
    if (const std::pair stats{avatar->AttackSpeed(), avatar->buffs.hasDefaultDragonBuff}; toldStats != stats) {
        toldStats = stats;
        Calls::stats.Send(*this, stats.first, stats.second);
    }
}

void AvatarLook::SetOtherPlayerInit()
{
    toldName = avatar->figure->ShownName();
    toldStats = {avatar->AttackSpeed(), avatar->buffs.hasDefaultDragonBuff};
    Calls::setUp.Send(*this, toldName.ToString(), worn.armor, worn.head, worn.sword, worn.pet,
                      avatar->figure->IsFlipped(), toldStats.first, toldStats.second);
    // The set-up call carries no glow, so that follows in a call of its own.
    TellForce();
}

void AvatarLook::TellSkin()
{
    // Renewed before sending, and kept because SetOtherPlayerInit later sends `worn` as it stands.
    worn = WornLook::OfLocalPlayer();
    Calls::skin.Send(*this, worn.armor, worn.head, worn.sword, worn.pet);
    Publish(MultiRefresh::ReadyPlayerList);
}

void AvatarLook::TellForce()
{
    const TableData::OroraInfo* orora = Player::WornOrora();
    // Wearing none has to be told as well, or the copies would keep the last glow.
    orora ? Calls::force.Send(*this, orora->code, orora->ownType) : Calls::noForce.Send(*this);
}

void AvatarLook::SetOtherPlayer(std::string nickName, std::string armorCode, std::string headCode,
                                std::string swordCode, std::string petCode, bool flipX, float attackSpeed,
                                bool isActiveBaseAtkUpgrade)
{
    SetOtherPlayerNickName(std::move(nickName));
    avatar->SetFlipX(flipX);
    SetOtherPlayerStatData(attackSpeed, isActiveBaseAtkUpgrade);
    // This comes last because it publishes the ready list, by which time name, facing and speed
    // are set.
    SetOtherPlayerSkin(std::move(armorCode), std::move(headCode), std::move(swordCode), std::move(petCode));
}

void AvatarLook::SetOtherPlayerSkin(std::string armorCode, std::string headCode, std::string swordCode,
                                    std::string petCode)
{
    worn = {std::move(armorCode), std::move(headCode), std::move(swordCode), std::move(petCode)};
    for (MultiSkinPreview* skin : Owner().FindAll<MultiSkinPreview>())
        skin->SetCustomCombinedSkin(worn);
    Owner().Get<PetKeeper>()->ShowPetOf(worn);
    Publish(MultiRefresh::ReadyPlayerList);
}

void AvatarLook::SetOtherPlayerNickName(std::string nickName)
{
    avatar->figure->SetName(Raw(PlainNickName(nickName)));
}

/// Whether a swing is the dragon's, each swing tells for itself.
void AvatarLook::SetOtherPlayerStatData(float attackSpeed, bool /*isActiveBaseAtkUpgrade*/)
{
    avatar->SetAttackSpeed(attackSpeed);
}

void AvatarLook::SetParentActiveForceSkin(std::string code, std::string ororaType)
{
    // An orora glows alike at all its levels.
    const TableData::OroraInfo* orora = TableManager::Instance()->ororaInfoData.GetOrora(code, 1);
    // A code that the table lacks, or a type other than the table's, takes the glow away instead
    // of leaving the previous one.
    ShowForce(orora && orora->ownType == ororaType ? orora : nullptr);
}

void AvatarLook::ShowForce(const TableData::OroraInfo* orora)
{
    // `exchange` hands back the earlier orora, so being told the same one again, as happens when
    // somebody enters, leaves the running glow alone.
    if (std::exchange(toldOrora, orora) != orora)
        avatar->ShowForce(orora);
}

void AvatarLook::PlayerInitSettingOK()
{
    isInitSetting = true;
}

} // namespace game
