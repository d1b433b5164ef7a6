#pragma once

#include "engine/scene/messages.h"
#include "game/core/scene_type.h"

#include <chrono>

namespace game {

/// A message whose exact type is its channel: `EventBus<UI>` and `EventBus<UI, float>` never meet.
template <class T, class T2 = void>
struct EventBus {
    T event;
    T2 value;
};

template <class T>
struct EventBus<T, void> {
    T event;
};

using engine::Publish;
using engine::Subscribe;

/// `Publish(UI::TopGoodsRefresh);`
template <class T>
    requires IsChannel<EventBus<T>>
void Publish(T event)
{
    engine::Publish(EventBus<T>{event});
}

/// `Publish(List::Stage, 12);`
template <class T, class T2>
    requires IsChannel<EventBus<T, T2>>
void Publish(T event, T2 value)
{
    engine::Publish(EventBus<T, T2>{event, std::move(value)});
}

/// Listens for one event only: `Subscribe(*this, UI::TopGoodsRefresh, [this] { Refresh(); });`
template <class T>
    requires IsChannel<EventBus<T>>
void Subscribe(const Mortal& owner, T event, std::function<void()> handler)
{
    engine::Subscribe<EventBus<T>>(owner, [event, handler = std::move(handler)](const EventBus<T>& message) {
        if (message.event == event)
            handler();
    });
}

/// The same with a value: `Subscribe<int>(*this, List::Stage, [this](int stage) { Select(stage); });`
template <class T2, class T>
    requires IsChannel<EventBus<T, T2>>
void Subscribe(const Mortal& owner, T event, std::type_identity_t<std::function<void(const T2&)>> handler)
{
    engine::Subscribe<EventBus<T, T2>>(owner, [event, handler = std::move(handler)](const EventBus<T, T2>& message) {
        if (message.event == event)
            handler(message.value);
    });
}

using TimeSpan = std::chrono::seconds;

// Screens

enum class UI {
    BackButton,
    UpdateLoadingBarBasic,
    UpdateLoadingBarWaitTrueUntil,
    UpdateLoadingBarClose,
    BookProfile,
    AdsGachaViewRefresh,
    TopGoodsRefresh,
    SkillSlotRefresh,
    SoulStoneRefresh,
    MagicStoneRefresh,
    EquipPopupRefresh,
    SlotGaugeRefresh,
    SlotGaugeDirectRefresh,
    OfflineReward,
    EventPopup,
    GachaLevelInfo,
    GachaOroraLevelInfo,
    MoonStoneRefresh,
    ChannelRefresh,
    DefenseDmgRefresh,
    LinkCoinRefresh,
    BuffCoinRefresh,
    EventCoinRefresh,
    Event2CoinRefresh,
    HonorCoinRefresh,
    Honor2CoinRefresh,
    ArtifactCoinRefresh,
    Artifact2CoinRefresh,
    Artifact3CoinRefresh,
    AwakenCoinRefresh,
    ChipCoinRefresh,
    RaidCoinRefresh,
};

/// The list of that name has changed; its page reads its rows again.
enum class List {
    Weapon,
    Costume,
    Skill,
    Hat,
    Armor,
    SystemOpening,
    Stage,
    Building,
    Store,
    Post,
    Quest,
    Tutorial,
    Conect,
    ConectRefresh,
    Event,
    Opening,
    Job,
    PassInDay,
    PassInSeason,
    PassInEvent,
    Ability,
    PetSkill,
    EventQuest,
    Orora,
    StorePackage,
    ForceDailyDungeon,
    StoreEvent,
    Attendance,
    Artifact,
    Prison,
    Authority,
    Crafting,
    Ring,
    Guide,
};

/// Something was put on, slotted or chosen.
enum class Register { EquipOwn, Skill, SkillBuffCheck, PassAdsView, CostumeRefresh, EventPopup, OroraRefresh };

/// A row hands its record to its page, to be claimed or shown.
enum class Receive { Post, Quest, Conect, Job, Ability, PaymentInfo, EventQuest, Attendance, Authority, Ring, Guide };

enum class ArtifactView { Refresh };
enum class ContentPopup { CloseClearPopup };
enum class JobList { Reappraisal_Play, Reappraisal_Stop };
enum class NoResetReload { SystemOpening, PackageStore };
enum class NotificationType { On, Off, Check };
enum class NotifyInfo { Book, Costume, MonsterHp };
enum class Payment { Dia = 1 };
enum class PopupRefresh { Equip };
enum class ResetDungeon { PlayCountRefresh };
enum class SettingType { CameraZoom };
enum class StatsList { Refresh, NoResetReload, SelectLevel };
enum class StatsRefresh { ChangeCheck };
enum class StorePackageType { ShowInfo, Buy };
enum class ToolTipBind { Hide, Show, Refresh };
enum class TooltipPopup { MutationGradeInfo };

// The fight

enum class BattleStateType { Stop, Play };
enum class DungeonStatus { Start, End };
enum class InputAction { BaseAttack };
enum class MonsterStatus { Restart };
enum class PlayerInfoChange { None, NickName, PlayRestart };
enum class PlayerSkin { Costume };
enum class PoolDespawn { All };
enum class SkillSlotType { Slot1 = 1, Slot2, Slot3, Slot4, Slot5, Slot6 };
enum class SleepStatus { Index };
enum class StoryElement { PortalEnable };

// Town and raid

enum class ChannelType { None, ChoiceUI, NetworkChange, ChatJoin };
enum class ElementSlot { Slot1Run, Slot2Run, Slot3Run };
enum class MultiRaid { GetTicket, JoinRoom };
enum class MultiRefresh { SummonPlayerList, ReadyPlayerList };
enum class TownElement { DoorOpen };

/// A town channel. Those between the first and the last are cast from their numbers.
enum class ChannelChoiceType { None, Ch_1, Ch_19 = 19, Single };

} // namespace game

// A channel that carries a type of another room is declared beside that type.
CHANNEL(game::EventBus<game::UI>);
CHANNEL(game::EventBus<game::UI, float>);
CHANNEL(game::EventBus<game::UI, int>);            // the draw level
CHANNEL(game::EventBus<game::UI, game::TimeSpan>); // the time away
CHANNEL(game::EventBus<game::List>);
CHANNEL(game::EventBus<game::List, bool>);        // scroll back to the first row
CHANNEL(game::EventBus<game::List, int>);         // a stage, floor, tab or weekday
CHANNEL(game::EventBus<game::List, std::string>); // a costume type
CHANNEL(game::EventBus<game::Register>);
CHANNEL(game::EventBus<game::Receive>);
CHANNEL(game::EventBus<game::ArtifactView>);
CHANNEL(game::EventBus<game::ContentPopup>);
CHANNEL(game::EventBus<game::JobList>);
CHANNEL(game::EventBus<game::NoResetReload>);
CHANNEL(game::EventBus<game::NotificationType, std::string>); // a red dot's key
CHANNEL(game::EventBus<game::PopupRefresh>);
CHANNEL(game::EventBus<game::ResetDungeon>);
CHANNEL(game::EventBus<game::SettingType, float>); // added to the camera's size
CHANNEL(game::EventBus<game::StatsList>);
CHANNEL(game::EventBus<game::StatsList, int>);            // the levels that one press buys
CHANNEL(game::EventBus<game::StatsRefresh, std::string>); // a stat type
CHANNEL(game::EventBus<game::ToolTipBind>);
CHANNEL(game::EventBus<game::TooltipPopup, int>); // a grade
CHANNEL(game::EventBus<game::BattleStateType>);
CHANNEL(game::EventBus<game::DungeonStatus, game::SceneType>);
CHANNEL(game::EventBus<game::InputAction>);
CHANNEL(game::EventBus<game::MonsterStatus>);
CHANNEL(game::EventBus<game::PlayerInfoChange>);
CHANNEL(game::EventBus<game::PlayerSkin>);
CHANNEL(game::EventBus<game::PoolDespawn>);
CHANNEL(game::EventBus<game::SkillSlotType, bool>); // pressed
CHANNEL(game::EventBus<game::SleepStatus, int>);    // 1 a kill; a dropped 2 weapon, 3 hat, 4 armor
CHANNEL(game::EventBus<game::StoryElement>);
CHANNEL(game::EventBus<game::ChannelType, game::ChannelChoiceType>);
CHANNEL(game::EventBus<game::ChannelType, std::string>); // a room's name
CHANNEL(game::EventBus<game::ElementSlot>);
CHANNEL(game::EventBus<game::MultiRaid>);
CHANNEL(game::EventBus<game::MultiRefresh>);
CHANNEL(game::EventBus<game::MultiRefresh, game::SceneType>);
CHANNEL(game::EventBus<game::TownElement>);
