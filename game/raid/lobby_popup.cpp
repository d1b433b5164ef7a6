/*
 * Runs the raid's lobby: a popup lists the open rooms over a second connection and leads to a
 * window for making a room and to one that asks for an entry code. Updates of the room list are
 * merged into `roomList`, from which the rows are filled, and are passed on to the code window as
 * well. Both ways into a room check the tickets and end in `MultiManager`, which does the
 * travelling. The popup lets nobody in unless `AdmitToRaid` agrees. While it is hidden it has no
 * second connection, so each activation builds a new one.
 */
#include "game/raid/lobby_popup.h"

#include "engine/scene/template.h"
#include "engine/widget/drop_down.h"
#include "engine/widget/input_field.h"
#include "engine/widget/list_view.h"
#include "game/account/links.h"
#include "game/core/constants.h"
#include "game/core/plain_text.h"
#include "game/core/rand_util.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_rules.h"
#include "game/rooms/room_visit.h"
#include "game/server/day_rollover.h"
#include "game/server/network_manager.h"
#include "game/shop/bundle_popup.h"
#include "game/ui/popup_openers.h"
#include "game/ui/refusal.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr StageGate RaidGate{RaidUnlockStage, "160스테이지 돌파 완료 후 연합레이드가 활성화됩니다.", Sfx::Error};
constexpr int DiamondsOfATicket = 1000;
constexpr double ReconnectSeconds = 3;

/// The lines of a paragraph follow each other without an empty one.
const std::vector<std::string_view> HelpParagraphs[] = {
    {"- 연합레이드는 160 스테이지 클리어 후 이용 가능합니다."},
    {"- 일별 입장 횟수가 늘어날수록 소모되는 입장권의 수가 1개씩 늘어납니다.",
     "ex) 1회 - 1개, 2회 - 1개*, 3회 - 3개, 4회 – 4개, 5회 – 5개... (20회부터 20개 고정)"},
    {"- 일일 최대 입장 횟수는 제한이 없으며 횟수는 매일 자정 이후 초기화됩니다."},
    {"- 대기실에 5분 이상 머물 시 자동 퇴장 처리됩니다."},
    {"- 레이드에서 홈키 이탈, 통화 등으로 5초 이상 지체 시 퇴장 처리됩니다. 이 경우 입장권이 차감되지 않습니다."},
    {"- 보상은 기본 보상, 웨이브 돌파 보상, 기여도 보상 3가지로 분류돼 지급됩니다."},
    {"- 기여도 보상은 4 웨이브 클리어 시점까지 3명 이상 유지 시 데미지 순위를 집계해 1등에게 지급되는 보상입니다.",
     "ex) 3명 이상이 시작하더라도 종료 시 2명 이하면 기여도 보상 지급 X"},
    {"- 싱글모드가 가능하나 멀티모드 시 보상 확률이 유리하게 적용됩니다."},
    {"- 보상 목록 및 확률은 연합레이드 입장 팝업 상단 버튼을 눌러 확인해주시기 바랍니다."},
    {"* 데이터 초기화 시간인 약 23시 50분 ~ 0시 10분경에는 레이드 입장이 불가합니다."},
    {"** 업데이트 시 서버점검 30분 전부터 레이드의 입장이 제한됩니다."},
};

void RaidToolTip()
{
    Text help;
    for (const auto& paragraph : HelpParagraphs) {
        // Each line ends in a line break and each paragraph adds one more, which makes the empty
        // line between paragraphs.
        for (const std::string_view line : paragraph)
            help += Tr(line) + Raw("\n");
        help += Raw("\n");
    }
    UIManager::Instance()->ShowTooltip(Tr("연합 레이드"), help, {}, true);
}

// Worked out anew at each call. Texts already on the screen keep the old cost until
// `ShowTicketCost` writes them again.
int TicketCost()
{
    return RaidTicketCost(*DataManager::Instance(), *TableManager::Instance());
}

Text TicketCostText()
{
    return Tr("<sprite=AtlasUI/ico_post_raid_coin> ") + Raw(std::to_string(TicketCost()));
}

/// A player who has too few is offered the rest.
bool HasTickets()
{
    // With a cost of 5 and 3 tickets in hand, 2 are missing and are offered for 2000 diamonds. The
    // answer is still no, so the caller stops, and the player has to press again once he has
    // bought them.
    const int64_t missing = TicketCost() - DataManager::Instance()->goods.raidCoin;
    if (missing > 0)
        ShowProductPurchase(Tr("입장티켓 구매"),
                            {missing * DiamondsOfATicket, "diamond", {GameUtil::RewardLine("raid_coin", "", missing)}});
    return missing <= 0;
}

// Empty outside a room, so callers can compare the name without asking first whether there is a
// room.
std::string CurrentRoomName()
{
    const RoomInfo* room = RoomClient::Main().CurrentRoom();
    return room ? room->name : "";
}

// The room is judged before the tickets, so that nobody is offered tickets for a room that would
// refuse him.
void TryToJoin(const RoomInfo& room)
{
    if (const std::string_view refusal = RefusalToJoin(room, CurrentRoomName()); !refusal.empty())
        TellRefusal(refusal);
    else if (HasTickets())
        MultiManager::Instance()->JoinRoom(room.name);
}

// Asks for the title, level and options of a new room. The lobby popup owns it and keeps its
// ticket cost up to date.
class CreateRoomWindow : public UIBase {
public:
    void Show()
    {
        if (CurrentRoomName() == OfflineRoomName)
            return UIManager::Instance()->ShowToast(Tr("싱글모드에서는 방 생성이 불가합니다."));
        if (!HasTickets())
            return;

        // Drawn anew at each opening and four digits long. It is shown whether or not the player
        // wants a code, and goes into the room only if the toggle is on when he confirms.
        passWD = std::to_string(RandUtil::Range(1000, 9999));
        passwdTxt->SetText(Tr("입장코드 : {0}", passWD));
        ShowTicketCost();
        // A title is filled in beforehand, so the player can confirm at once although an empty one
        // is refused.
        roomName->SetValue(
            Tr("{0}님의 레이드{1}", DataManager::Instance()->account.nick, RandUtil::Range(0, 999)).ToString());
        singleToggle->SetOn(false);
        passWdToggle->SetOn(false);
        RegisterPopup();
    }

    // The lobby popup calls this too when the day's count of entries changes, as the window may be
    // open at that moment.
    void ShowTicketCost() { raidCoinPriceTxt->SetText(TicketCostText()); }

    VIEWS(roomName, levelDropdown, singleToggle, passWdToggle, passwdTxt, raidCoinPriceTxt, ok, close)

private:
    // The drop-down's options and `CreateRoom` both go by the order of this list: the index of an
    // option is the index of its level.
    static TableData::CommonData::List Levels()
    {
        return TableManager::Instance()->commonData.GetOnlineRaidLevelList();
    }

    void OnCreated() override
    {
        ok->onClick.Listen(*this, [this] { CreateRoom(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void OnStarted() override
    {
        std::vector<Text> titles;
        for (const TableData::Common* level : Levels())
            titles.push_back(Tr("{0}단계", static_cast<int>(level->value1)) + Raw(" · ") + Tr(level->title));
        levelDropdown->SetOptions(std::move(titles));
    }

    void CreateRoom()
    {
        // A title of nothing but spaces counts as empty.
        const std::string title(GameUtil::Trim(roomName->Value()));
        if (title.empty())
            return UIManager::Instance()->ShowToast(Tr("방 제목을 입력해 주세요."));
        const TableData::CommonData::List levels = Levels();
        // With three levels the indices 0 to 2 pass. If the table has none, even index 0 stops
        // here instead of reading past the end.
        if (levelDropdown->Selected() >= std::ssize(levels))
            return LogError("The tables name no level of the raid");

        // The level sent is the table's `value1`, not the index in the drop-down. An empty
        // `entryCode` marks a room that anyone may enter, and the lobby's rows and
        // `SendChattingMsg` read it that way.
        MultiManager::Instance()->CreateRoom({.code = RandUtil::Range(0, 1'000'000),
                                              .title = title,
                                              .level = static_cast<int>(levels[levelDropdown->Selected()]->value1),
                                              .entryCode = passWdToggle->IsOn() ? passWD : "",
                                              .isSingle = singleToggle->IsOn()});
    }

    View<InputField> roomName;
    View<DropDown> levelDropdown;
    View<Toggle> singleToggle, passWdToggle;
    View<Label> passwdTxt, raidCoinPriceTxt;
    View<Button> ok, close;
    std::string passWD;
};

/// Asks for a room's entry code.
class JoinRoomWindow : public UIBase {
public:
    void Show(RoomInfo room)
    {
        // Read before `room` is moved from on the next line.
        passWD = RaidRoom::Of(room).entryCode;
        roomInfo = std::move(room);
        code->SetValue("");
        RegisterPopup();
        code->Focus();
    }

    /// The room may fill, start or vanish while the player types.
    void Follow(std::span<const RoomInfo> update)
    {
        // A room that the update does not name keeps its last known state here.
        if (const auto news = std::ranges::find(update, roomInfo.name, &RoomInfo::name); news != update.end())
            roomInfo = *news;
    }

    VIEWS(code, ok, close)

private:
    void OnCreated() override
    {
        ok->onClick.Listen(*this, [this] { JoinRoom(); });
        code->onSubmit.Listen(*this, [this](const std::string&) { JoinRoom(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    // The button and the input's submit both end here. A right code is not enough: `TryToJoin`
    // judges the room again, by the state that `Follow` has kept current.
    void JoinRoom() { code->Value() == passWD ? TryToJoin(roomInfo) : TellRefusal("입장코드가 일치하지 않습니다."); }

    View<InputField> code;
    View<Button> ok, close;
    RoomInfo roomInfo;
    std::string passWD;
};

// A row of the lobby's list. It knows nothing of joining and hands the press to the function it
// was given.
class OnlineRaidItem : public Component {
public:
    void SetItemData(const RoomInfo& room, std::function<void()> onEnter)
    {
        const RaidRoom raid = RaidRoom::Of(room);
        levelText->SetText(Raw(std::to_string(raid.level)));
        roomNameText->SetText(Raw(raid.title));
        codeText.SetActive(!raid.entryCode.empty());
        joinTicketTxt->SetText(TicketCostText());
        joinBtn->SetText(Tr("입장하기 {0}/{1}", room.playerCount, room.maxPlayers));
        // At 3/4 the button has the look of a purchase, at 4/4 it is grey. Whether the player may
        // really join is decided after the press, in `TryToJoin`.
        joinBtn->SetLook(room.playerCount < room.maxPlayers ? "buyButton" : "greyButton");
        enter = std::move(onEnter);
    }

    VIEWS(levelText, roomNameText, codeText, joinTicketTxt, joinBtn)

private:
    void OnCreated() override
    {
        // Listens once and calls whatever `enter` holds at the time, so the row can be filled
        // again for another room without gathering listeners.
        joinBtn->onClick.Listen(*this, [this] { enter(); });
    }

    View<Label> levelText, roomNameText, joinTicketTxt;
    View<> codeText;
    View<Button> joinBtn;
    std::function<void()> enter;
};

// The lobby itself. Activation connects and fills the list, deactivation undoes both, and the two
// windows are its children in use: it opens them, feeds them and hides them.
class UIPopup_OnlineRaid : public UIPop {
public:
    void SetData(bool fromHub) { isFromHub = fromHub; }
    bool MayOpen() override { return AdmitToRaid(); }

    VIEWS(rooms, roomsStateText, costTxt, createBtn, helpBtn, cafeBtn, close, createRoomWindow, joinRoomWindow)

private:
    void OnCreated() override
    {
        createBtn->onClick.Listen(*this, [this] { createRoomWindow->Show(); });
        helpBtn->onClick.Listen(*this, RaidToolTip);
        cafeBtn->onClick.Listen(*this, OpenOfficialCommunity);
        close->onClick.Listen(*this, [this] { ClosePopup(); });
        // The cost rises with the number of entries made today, so a change of that count makes
        // the shown costs stale.
        SubscribeWhileShown(*this, ResetDungeon::PlayCountRefresh, [this] { ShowTicketCost(); });
    }

    /// The waiting room shows the day's rank before the player's name.
    void OnStarted() override { InBackground(NetworkManager::API().LoadMyRank()); }

    void OnActivated() override
    {
        UIPop::OnActivated();
        // Must stay paired with the decrement in `OnDeactivated`, or the count would never return
        // to zero.
        ++Service<SleepState>().contentPopups;
        SubClientConnect();
        ShowTicketCost();
        Start(FollowTheDay(), Step::RealTime, EndsOn::Deactivation);
    }

    void OnDeactivated() override
    {
        UIPop::OnDeactivated();
        --Service<SleepState>().contentPopups;
        // Hidden by hand, so that neither window is still open when the popup is shown the next
        // time.
        createRoomWindow.SetActive(false);
        joinRoomWindow.SetActive(false);
        subClient.reset();
    }

    void Close() override
    {
        // The flag is cleared with the reading, so that a later opening from elsewhere does not
        // lead to the hub. On the way into a raid the hub stays shut as well: `SetOut` has set
        // `isCreateOrJoinRoom` before it has all popups closed.
        if (std::exchange(isFromHub, false) && !Service<RoomVisit>().isCreateOrJoinRoom)
            ShowContent();
    }

    // The cost stands in three places: on the popup, in the window for a new room and on the rows,
    // which `Refresh` fills again.
    void ShowTicketCost()
    {
        costTxt->SetText(TicketCostText());
        createRoomWindow->ShowTicketCost();
        rooms->Refresh();
    }

    /// The list has a connection of its own, as the main one may be in a channel of the town.
    void SubClientConnect()
    {
        roomList.clear();
        rooms->Show<OnlineRaidItem>(0, [this](OnlineRaidItem& row, int index) {
            // The handler keeps its own copy of the room. An index would point to another room, or
            // past the end, once `roomList` has changed under the row.
            row.SetItemData(roomList[index], [this, room = roomList[index]] {
                RaidRoom::Of(room).entryCode.empty() ? TryToJoin(room) : joinRoomWindow->Show(room);
            });
        });
        ShowRooms("방 정보를 불러오고 있습니다");

        subClient = std::make_unique<RoomClient>();
        // The listeners come before `Connect`, so that no event is missed. The connection leads to
        // the master, then into the lobby, and from there the room lists arrive.
        subClient->onConnectedToMaster.Listen(*this, [this] { subClient->JoinLobby(); });
        subClient->onRoomListUpdate.Listen(*this, [this](const std::vector<RoomInfo>& update) {
            MergeRaidRooms(roomList, update);
            joinRoomWindow->Follow(update);
            ShowRooms("생성된 방이 없습니다.");
        });
        // `Restart` drops a wait that is still running, so two disconnections in a row do not lead
        // to two attempts.
        subClient->onDisconnected.Listen(*this, [this](DisconnectCause) { reconnecting.Restart(Reconnect()); });
        subClient->Connect();
    }

    Routine Reconnect()
    {
        // What was known of the rooms is worthless without a connection, so the list goes back to
        // its loading text during the wait of three seconds.
        roomList.clear();
        ShowRooms("방 정보를 불러오고 있습니다");
        co_await Seconds(ReconnectSeconds);
        subClient->Connect();
    }

    // Call it after every change of `roomList`: the count tells the list how many indices it may
    // ask for. The text is seen only while there are no rooms.
    void ShowRooms(std::string_view textIfNone)
    {
        rooms->SetCount(roomList.size());
        roomsStateText->SetText(Tr(textIfNone));
        roomsStateText.SetActive(roomList.empty());
    }

    View<ListView> rooms;
    View<Label> roomsStateText, costTxt;
    View<Button> createBtn, helpBtn, cafeBtn, close;
    View<CreateRoomWindow> createRoomWindow;
    View<JoinRoomWindow> joinRoomWindow;

    std::unique_ptr<RoomClient> subClient;
    std::vector<RoomInfo> roomList;
    bool isFromHub = false;
    // Ends on deactivation, because its last step uses `subClient`, which `OnDeactivated`
    // destroys.
    RoutineGroup reconnecting{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(CreateRoomWindow);
COMPONENT(JoinRoomWindow);
COMPONENT(OnlineRaidItem);
COMPONENT(UIPopup_OnlineRaid);

// Any value other than "Y", an empty one included, leaves the raid open.
bool IsRaidClosed()
{
    return DataManager::Instance()->raidLock == "Y";
}

// The first obstacle found is the one the player hears of: maintenance, then the closing hours,
// then the stage he has to reach. The gate comes last and gives its own answer.
bool AdmitToRaid()
{
    if (DataManager::Instance()->IsMenuLock(MenuLock::DUNGEON9))
        UIManager::Instance()->ShowToast(Tr("점검을 위해서 연합레이드 입장이 제한됩니다."));
    else if (IsRaidClosed())
        TellRefusal(RaidClosedText);
    else
        return RaidGate.Admit();
    return false;
}

void ShowOnlineRaidFromHub()
{
    ShowPopup<UIPopup_OnlineRaid>(UIType::PopupOnlineRaid, true);
}

} // namespace game
