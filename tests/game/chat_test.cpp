/*
 * Runs the player's chat against the test's chat service, with a stranger who speaks in the same
 * channels. Most tests connect, let simulated time pass so that messages travel, and then compare
 * the World and Locality logs as whole lists. Losses, refusals and late joins are provoked on the
 * way to see what is asked again and what is shown only once. The last fixture instead drives two
 * whole games, to see one player's words over his head in the other's.
 */
#include "engine/widget/label.h"
#include "gallery/exhibits/server_errands.h"
#include "game/avatar/network_player.h"
#include "game/chat/chat.h"
#include "game/chat/chat_block_list.h"
#include "game/core/prefs_util.h"
#include "game/startup/boot.h"
#include "game/ui/ui_type.h"
#include "tests/support/chat_caller.h"
#include "tests/support/device.h"
#include "tests/support/driven.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

/// The player's chat, not connected yet, and a stranger in the world's channel.
struct ChatTest : PlayingTest {
    ChatTest()
    {
        Player().account.nick = "Ann";
        Player().account.maxStage = 100;
        Service<ChatProject>().id = ChatCaller::ProjectId;
        stranger.Join("world");
    }

    void Connect()
    {
        chat.Connect();
        RunSeconds(2);
    }

    /// Without the welcome.
    std::vector<std::string> Lines(ChatType type)
    {
        // Messages need time to arrive, so asking for the lines also moves the clock. Whoever
        // checks the preview should do it after this.
        RunSeconds(0.2);
        std::vector<std::string> lines;
        for (const ChatLine& line : chat.LogOf(type))
            if (line.number > 2)
                lines.push_back(line.text);
        return lines;
    }

    /// The service closes the player's connection for a newer one.
    void Drop() { ChatCaller(services, Service<Transport>().Token().Reveal()); }

    /// Stands in for the service, and refuses the first request of each kind.
    void RefuseOnce()
    {
        struct Reluctant : backend::SocketSession {
            void Receive(std::string_view bytes) override
            {
                const auto request = FromMessagePack<ChatRequest>(bytes);
                // Counted before this request is added, or none would ever be the first. The
                // record belongs to the fixture, so it outlasts a session and a retry over a new
                // connection counts as the second.
                const bool isFirst = std::ranges::count(*asked, request.verb, &ChatRequest::verb) == 0;
                asked->push_back(request);
                // A refused Hello would end the talk before the other requests are made, so it is
                // let through.
                const bool refuses = isFirst && request.verb != ChatVerb::Hello;
                // A refused request gets the same old line as an accepted one, and the test
                // expects to find it in the log only once.
                peer.send(ToMessagePack(ChatNews{request.verb,
                                                 request.channel,
                                                 refuses ? ChatError::Invalid : ChatError::None,
                                                 {{"7", "", "old"}}}));
            }

            backend::Peer peer;
            std::vector<ChatRequest>* asked;
        };
        // The route has to be in place before Connect, since the sessions made here are those of
        // later connections.
        services.RouteSignedIn(std::string(ChatPath), {2048, 100, 100}, [this](backend::Caller, backend::Peer peer) {
            auto session = std::make_unique<Reluctant>();
            session->peer = peer;
            session->asked = &asked;
            return session;
        });
    }

    ChattingControlManager& chat = *ChattingControlManager::Instance();
    ChatCaller stranger{services, WireClient(services).LogIn("guest-2").token};
    std::vector<ChatRequest> asked;
};

TEST_F(ChatTest, FollowsIntoARoomAlsoBeforeItIsConnectedAndAfterALoss)
{
    stranger.Join("town-7");
    // Published while there is no connection yet, so the chat has to remember the room and join it
    // once it is connected.
    Publish(ChannelType::ChatJoin, ChannelChoiceType{7});
    Connect();
    stranger.Say("town-7", "first");
    // The loss comes right after the first line, yet ElementsAre demands that line exactly once.
    // The second is said a second later and is heard only if the chat has joined the room again.
    Drop();
    RunSeconds(1);
    stranger.Say("town-7", "second");
    chat.SendChatText("mine");
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre("first", "second", EndsWith("Ann :</color> mine")));
    EXPECT_THAT(Lines(ChatType::World), ElementsAre());

    chat.ExitTownChat();
    stranger.Say("town-7", "too late");
    // Leaving empties the room's log too: the three lines found above are gone, not just the late
    // one missing.
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre());
    EXPECT_EQ(chat.CurrentChatType(), ChatType::World);
}

TEST_F(ChatTest, ARaidHasItsOwnChannelButNeverAPublicOne)
{
    Connect();
    // A raid names its channel by a string, where a town uses a ChannelChoiceType, so any text
    // could come in here, even the name of a public channel.
    Publish(ChannelType::ChatJoin, std::string("world"));
    RunSeconds(0.2);
    chat.SendChatText("only for the team");
    RunSeconds(0.2);
    chat.ExitTownChat();
    stranger.Join("raid-1");
    Publish(ChannelType::ChatJoin, std::string("raid-1"));
    RunSeconds(0.2);

    stranger.Say("raid-1", "ready?");
    stranger.Say("world", "still heard");
    // The call to join and the news of the found item go to the world, although the player is in a
    // raid room. The tags around the item's name are dropped.
    chat.SendRaidChatText("join us");
    RunSeconds(0.2);
    chat.SendGetItemText("<b>Sword</b>");
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre("ready?"));
    EXPECT_THAT(Lines(ChatType::World),
                testing::IsSupersetOf({"still heard", "<color=#00FF17>[뉴비] Ann :</color> join us",
                                       "<color=#ff31f5>[연합레이드] Ann님께서 Sword를 획득하였습니다.</color>"}));
    // The world has had newer lines since, but in a raid the preview keeps to the raid's own.
    EXPECT_EQ(chat.Preview(), "ready?");
}

TEST_F(ChatTest, WhatIsRefusedIsAskedAgainAndALateHistoryIsShown)
{
    RefuseOnce();
    // The history request fails once as well, so the old line can only be shown late, and no error
    // window may open for it.
    services.Inject({.kind = backend::Fault::Refuse, .path = "chatting_list"});
    Connect();
    RunSeconds(2);
    EXPECT_THAT(Lines(ChatType::World), ElementsAre("old"));
    EXPECT_EQ(std::ranges::count(asked, ChatVerb::NickName, &ChatRequest::verb), 2);
    EXPECT_FALSE(UIManager::Instance()->IsOpenUI(UIType::PopupSystem));

    // Clearing the record makes the next request of each kind a first one again, so the join to
    // channel 3 is refused. A retry after the player has left, or any sign of life in the idle
    // minute, would raise the count above two.
    asked.clear();
    Publish(ChannelType::ChatJoin, ChannelChoiceType{3});
    RunSeconds(0.2);
    chat.ExitTownChat();
    RunSeconds(60);
    EXPECT_EQ(asked.size(), 2) << "a channel that was left is not tried again, and an idle chat says nothing";
}

TEST_F(ChatTest, OnlyANoticeOfTheLastMinutesGreetsWhoeverComesLate)
{
    services.Announce("notice", "yesterday's");
    // By the time the player connects, this notice is at least 661 seconds old and the next one
    // about 60.
    RunSeconds(601);
    services.Announce("notice", "a restart in ten minutes");
    RunSeconds(60);
    // His first connection breaks before it has told him anything.
    chat.Connect();
    // Steps of a hundredth of a second let the loss fall right after the history was asked for,
    // while the answer may still be under way.
    while (CountRequests("chatting_list") == 0)
        RunSeconds(0.01);
    Drop();
    RunSeconds(2);
    const std::string greeting = chat.Preview();
    // A notice goes into both logs, so each has to hold the greeting once, also after the second
    // loss below.
    for (const ChatType type : {ChatType::World, ChatType::Locality})
        EXPECT_THAT(Lines(type), ElementsAre(testing::HasSubstr("> a restart in ten minutes<")));
    Drop();
    RunSeconds(2);
    EXPECT_EQ(Lines(ChatType::World).size(), 1) << "once is enough";
    EXPECT_EQ(chat.Preview(), greeting);
}

TEST_F(ChatTest, LeavesThePublicChannelsAlone)
{
    stranger.Join("town-7");
    Connect();
    Publish(ChannelType::ChatJoin, ChannelChoiceType{7});
    RunSeconds(0.2);
    // Gives up the world and the notices but not the room. A notice would show in both logs, so
    // the single line in Locality also proves that none came.
    chat.AllExitChat();
    services.Announce("notice", "unheard");
    stranger.Say("world", "unheard");
    stranger.Say("town-7", "heard");
    EXPECT_THAT(Lines(ChatType::World), ElementsAre());
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre("heard"));
}

TEST_F(ChatTest, HangsUpForGoodWhenTheServerShutsThePlayerOut)
{
    Connect();
    // Unlike a lost connection, which is made again within a second or two, this answer to an
    // ordinary request must keep the chat silent for the whole 15 seconds.
    services.Inject({.kind = backend::Fault::Refuse, .path = "time_info", .code = "409"});
    InBackground(NetworkManager::API().LoadTime());
    RunSeconds(0.5);
    stranger.Say("world", "unheard");
    RunSeconds(15);
    EXPECT_THAT(Lines(ChatType::World), ElementsAre());

    Connect();
    // The line was said while the chat was shut, so it arrives with the history after the new
    // Connect.
    EXPECT_THAT(Lines(ChatType::World), testing::Contains("unheard")) << "unless it is told to connect again";
}

TEST_F(ChatTest, ADeveloperReadsAChannel)
{
    EXPECT_EQ(Ask(gallery::ReadChat("notice", 2)), "Nobody has spoken there yet.");
    for (const char* text : {"first", "second", "third"})
        services.Announce("notice", text);
    // The newest comes first, and the limit of two leaves out the oldest.
    EXPECT_EQ(Ask(gallery::ReadChat("notice", 2)),
              "0 s ago, operator@gateward: third\n0 s ago, operator@gateward: second\n");
}

TEST_F(ChatTest, ASystemLineIsForThisPlayerAlone)
{
    Connect();
    chat.SendSystemText("<b>Saved</b>");
    // With false the line goes to the world's log alone, while the default puts it in both. An
    // empty text adds no line.
    chat.SendSystemText("Here only", false);
    chat.SendSystemText("");
    const std::string saved = "<color=#FFFD0E>Saved</color>", here = "<color=#FFFD0E>Here only</color>";
    EXPECT_THAT(Lines(ChatType::World), ElementsAre(saved, here));
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre(saved));
    EXPECT_EQ(chat.Preview(), here);
    // The check for emptiness has to stand first, because back() on an empty list is undefined.
    EXPECT_TRUE(stranger.heard.empty() || stranger.heard.back().verb != ChatVerb::Line);
}

TEST_F(ChatTest, ALogKeepsFiftyLines)
{
    Connect();
    // Of 51 lines the oldest has to go, so the log begins with 2.
    for (int line = 1; line <= 51; ++line)
        services.Announce("world", std::to_string(line));
    ASSERT_EQ(Lines(ChatType::World).size(), 50);
    EXPECT_THAT(chat.LogOf(ChatType::World).front().text, EndsWith("> 2</color>"));
}

TEST_F(ChatTest, BlockedWordsHideLinesButNoNotices)
{
    // Unreadable saved text counts as an empty list and is replaced by the next save. A word added
    // twice is kept once.
    PrefsUtil::SetString("saved_chat_block_list", "{broken");
    for (const char* word : {"abc", "gone", "abc", "xyz"})
        Service<ChatBlockList>().AddBlockItem(word);
    Service<ChatBlockList>().RemoveBlockItem("gone");
    EXPECT_EQ(PrefsUtil::GetString("saved_chat_block_list"), R"({"blocks":["abc","xyz"]})");

    // Said before the player connects, so the filter has to work on the history as well as on new
    // lines.
    stranger.Say("world", "old abc");
    services.Announce("world", "abc");
    Connect();
    stranger.Say("world", "xabcx");
    // A blocked word hides a line even inside a longer word, as in xabcx, but only in the same
    // case, so this one is shown.
    stranger.Say("world", "ABC");
    services.Announce("notice", "xyz");
    EXPECT_THAT(Lines(ChatType::World),
                ElementsAre("<color=#FFFD0E><안내> abc</color>", "ABC", "<color=#FFFD0E><안내> xyz</color>"));
    EXPECT_THAT(Lines(ChatType::Locality), ElementsAre(EndsWith("xyz</color>")));
}

struct TownChat : DrivenTest {
    TownChat() : DrivenTest(game::Boot) {}

    /// What Bob then sees over the first player's head.
    std::string BubbleAfter(std::string words)
    {
        Play({"client Veteran", "type Entry/Field " + words, "key enter", "run 0.5", "client Bob"});
        // The lookups below go through whichever game is current, so it has to be Bob's, or the
        // bubble would be read in the speaker's own game.
        Game().MakeCurrent();
        // The veteran enters the town before Bob and is therefore actor 1.
        const Object& bubble = *NetworkPlayer::OfActor(1)->Owner().FindNamed("SpeechBubbleText");
        return bubble.IsActiveSelf() ? bubble.Get<Label>()->State() : "";
    }
};

TEST_F(TownChat, TheChannelsLinesButTheFirstAppearOverTheirSpeaker)
{
    Play({"client Veteran", "player tests/players/veteran.json", "go TownScene", "run 1", "tap ShowChatBtn",
          "client Bob", "go TownScene", "run 2"});
    // The order matters: the first line is used up here without a bubble, and only then can the
    // second show one. The space before the word is what remains once the name is cut off.
    EXPECT_EQ(BubbleAfter("first"), "");
    EXPECT_EQ(BubbleAfter("second"), " second");
    Play({"client Veteran", "tap WorldTab"});
    // Words typed under the world tab leave the bubble as it was.
    EXPECT_EQ(BubbleAfter("to the world"), " second");
}

} // namespace
