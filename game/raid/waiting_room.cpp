/*
 * Runs the panel that lists a raid room's members and lets the master put them out. The free
 * functions at the end forward to the one HUD panel: Show opens it and starts the waiting limit,
 * Lock freezes it for the countdown, and Close gives back the menu and the plain nickname. Room
 * events and the ready list all lead to ListUpdate, which rebuilds the rows from the room and sets
 * each button's visibility. The row callback reads those rows by index, so they have to be filled
 * before the list is given its count.
 */
#include "game/raid/waiting_room.h"

#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/avatar/network_player.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/main_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/lobby_popup.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_absences.h"
#include "game/rooms/room_visit.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double MostWaitingSeconds = 5 * 60;
constexpr double LimitCheckSeconds = 10;

// A rank of "3" gives "[3위] " before the nickname. With no entry for the day, or an empty rank in
// it, the nickname stands alone.
std::string RankedNickName()
{
    const DataManager& player = *DataManager::Instance();
    const auto& day = player.userInfoMyRank.day;
    const bool isRanked = !day.empty() && !day.front().rank.empty();
    return (isRanked ? Tr("[{0}위] ", day.front().rank).ToString() : "") + player.account.nick;
}

struct OnlineRaidTownData {
    int index = 0; ///< From 1.
    int actorNumber = 0;
    std::string name;
};

class OnlineRaidTownItem : public Component {
public:
    // The kick button shows only on the master's own device, and not in the master's own row.
    void SetItemData(const OnlineRaidTownData& member, std::function<void()> onKick)
    {
        const RoomClient& room = RoomClient::Main();
        const bool isMaster = member.actorNumber == room.MasterActorNumber();
        countText->SetText(Raw(std::to_string(member.index)));
        nameText->SetText(Raw(member.name));
        masterIcon.SetActive(isMaster);
        kickBtn.SetActive(!isMaster && room.IsMasterClient());
        // A row can be filled again for another member. The click listener is added once and calls
        // whatever is stored here, so replacing this is enough.
        kick = std::move(onKick);
    }

    VIEWS(countText, nameText, masterIcon, kickBtn)

private:
    void OnCreated() override
    {
        kickBtn->onClick.Listen(*this, [this] { kick(); });
    }

    View<Label> countText, nameText;
    View<> masterIcon;
    View<Button> kickBtn;
    std::function<void()> kick;
};

class OnlineRaidTown : public HudPanel {
public:
    // The window has to be active before ListUpdate runs, as that returns at once while the panel
    // is hidden. The lock of an earlier raid is cleared here too, or the buttons would stay away.
    void Show()
    {
        Service<RoomVisit>().raidRoomEnter = true;
        isLocked = false;
        window.SetActive(true);
        Hud<MainMenu>().SetShown(false);
        timer.Restart(TimeLoop());
        AudioManager::Instance()->StopAll();
        AudioManager::Instance()->PlayBGM("연합대기실");
        RoomClient::Main().SetNickName(RankedNickName());
        UIManager::Instance()->CloseLoadingPanel(0);

        // The list starts with no rows, and ListUpdate sets the real count. Each kick callback
        // holds a copy of its member, so rebuilding the rows later cannot change who is put out.
        members->Show<OnlineRaidTownItem>(0, [this](OnlineRaidTownItem& row, int index) {
            row.SetItemData(rows[index], [this, member = rows[index]] { BenRoom(member); });
        });
        ListUpdate();
    }

    void Close()
    {
        // A second call does nothing. Without this, disposing of a panel that was never opened
        // would still touch the menu and the nickname.
        if (!IsShown())
            return;
        window.SetActive(false);
        timer.Stop();
        // The menu returns only if the current HUD has menus at all.
        Hud<MainMenu>().SetShown(CurrentHud().menus);
        RoomClient::Main().SetNickName(DataManager::Instance()->account.nick);
        Service<RoomVisit>().raidEnterSound = false;
    }

    // Stopping the timer keeps the waiting limit from sending the player to the stage during the
    // countdown.
    void Lock()
    {
        isLocked = true;
        timer.Stop();
        ListUpdate();
    }

    VIEWS(window, headcount, members, masterButtons, readyBtn, chattingBtn, waitNote, closeBtn)

private:
    void OnCreated() override
    {
        readyBtn->onClick.Listen(*this, [] { MultiManager::Instance()->SetReady(); });
        chattingBtn->onClick.Listen(*this, [] { MultiManager::Instance()->SendChattingMsg(); });
        closeBtn->onClick.Listen(*this, [] { MultiManager::Instance()->ExitOnlineRaid(); });

        Subscribe(*this, MultiRefresh::ReadyPlayerList, [this] { ListUpdate(); });
        RoomClient& room = RoomClient::Main();
        // A change of master matters as much as one of members, since the master's icon and the
        // buttons depend on it.
        for (auto* change : {&room.onPlayerLeftRoom, &room.onMemberChanged, &room.onMasterClientSwitched})
            change->Listen(*this, [this](const RoomMember&) { ListUpdate(); });
    }

    /// The room may be joined before the town has set up the HUD, which brings the menu back.
    void Setup(bool) override
    {
        if (IsShown())
            Hud<MainMenu>().SetShown(false);
    }

    void AllDispose() override { Close(); }
    bool IsShown() const { return window->IsActiveSelf(); }

    void ListUpdate()
    {
        const RoomClient& room = RoomClient::Main();
        if (!IsShown() || !room.CurrentRoom())
            return;

        const RaidAbsences* absences = RaidAbsences::Instance();
        rows.clear();
        int index = 0;
        for (const RoomMember& member : room.Members()) {
            // Members are counted before the filter, so a number is the place in the room and may
            // skip. If the second of three has no avatar, the rows read 1 and 3, and the headcount
            // shows 2.
            ++index;
            const NetworkPlayer* avatar = NetworkPlayer::OfActor(member.actorNumber);
            // A member without an avatar is left out until a later update finds one. Without an
            // absences object nobody counts as removed.
            if (avatar && !(absences && absences->IsRemoved(member.actorNumber)))
                rows.push_back({index, member.actorNumber, avatar->NickName()});
        }
        members->SetCount(rows.size());
        headcount->SetText(Raw(fmt::format("{}/{}", rows.size(), room.CurrentRoom()->maxPlayers)));
        // Before the lock exactly one of the master's buttons and the waiting note is shown; after
        // it, neither.
        masterButtons.SetActive(!isLocked && room.IsMasterClient());
        waitNote.SetActive(!isLocked && !room.IsMasterClient());
        chattingBtn.SetActive(!RaidRoom::Of(*room.CurrentRoom()).isSingle);
        closeBtn.SetActive(!isLocked);
    }

    // Also tells the player why not, so call it only in answer to something he did.
    bool MayKick() const
    {
        if (isLocked)
            TellRefusal("레이드가 잠시 후 시작되어 내보내기가 불가능 합니다.");
        return !isLocked;
    }

    /// Puts the member out of the room, once the master has said yes.
    void BenRoom(const OnlineRaidTownData& member)
    {
        if (!MayKick())
            return;
        PlaySound(Sfx::Click);
        // The countdown may begin or the panel may close while the question is open, so both are
        // checked again on the answer. The actor number is copied because the callback outlives
        // this call.
        const auto kick = [this, actorNumber = member.actorNumber] {
            if (MayKick() && IsShown())
                RoomClient::Main().CloseConnection(actorNumber);
        };
        UIManager::Instance()->ShowMessageBox(
            {Tr("{0}님을 내보내시겠습니까?", member.name), SystemMessageType::OKCANCEL, kick}, true);
    }

    // The limit is tested every 10 seconds, so the player leaves at the first test after 300
    // seconds, or sooner if the raid closes. If both are true by then, the text about the closed
    // raid wins.
    Routine TimeLoop()
    {
        const double end = Time().RealSeconds() + MostWaitingSeconds;
        while (Time().RealSeconds() < end && !IsRaidClosed())
            co_await Seconds(LimitCheckSeconds);
        MultiManager::Instance()->LeaveForStage(IsRaidClosed() ? RaidClosedText
                                                               : "대기실에 5분 이상 머물러 스테이지로 이동됐습니다.");
    }

    View<> window;
    View<Label> headcount;
    View<ListView> members;
    View<> masterButtons, waitNote;
    View<Button> readyBtn, chattingBtn, closeBtn;

    std::vector<OnlineRaidTownData> rows;
    bool isLocked = false; ///< The countdown has begun.
    RoutineGroup timer{this, Step::RealTime};
};

} // namespace

COMPONENT(OnlineRaidTownItem);
COMPONENT(OnlineRaidTown);

void ShowOnlineRaidTownPanel()
{
    Hud<OnlineRaidTown>().Show();
}

void CloseOnlineRaidTownPanel()
{
    Hud<OnlineRaidTown>().Close();
}

void LockOnlineRaidTownPanel()
{
    Hud<OnlineRaidTown>().Lock();
}

} // namespace game
