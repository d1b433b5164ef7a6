/*
 * Drives the chat service through in-process callers and compares the answers to their requests
 * with what other callers overhear. A caller opens its session with a login token, joins channels,
 * then asks or says things, and what reaches it gathers in `heard`. The time limits are tested by
 * moving the clock with RunSeconds between lines.
 */
#include "tests/support/chat_caller.h"
#include "tests/support/test_services.h"

#include <gmock/gmock.h>

using namespace game;

namespace {

struct ChatServiceTest : OnlineTest {
    DBData::Login LogIn(std::string guest) { return WireClient(services).LogIn(guest); }

    // Members are initialised in order of declaration, so the login must stand before `ann`, which
    // reads its token.
    const DBData::Login annLogin = LogIn("guest-ann");
    ChatCaller ann{services, annLogin.token};
    ChatCaller bob{services, LogIn("guest-bob").token};
};

TEST_F(ChatServiceTest, ALineReachesItsChannelUnderTheSendersNumber)
{
    ann.Join("town-1");
    bob.Join("town-2");
    ann.Ask({ChatVerb::NickName, "", "op@gateward"});
    // Forgets the answers to bob's own requests, so that an empty list proves that nothing from
    // town-1 reached him.
    bob.heard.clear();
    EXPECT_EQ(ann.Say("town-1", "alone"), ChatError::None);
    EXPECT_TRUE(bob.heard.empty());

    bob.Join("town-1");
    ann.Say("town-1", "hello");
    const ChatMessage& heard = bob.heard.back().messages.at(0);
    EXPECT_EQ(heard.content, "hello");
    EXPECT_EQ(heard.senderId, annLogin.userIdx);
    EXPECT_EQ(heard.senderName, "op@gateward");
    EXPECT_FALSE(heard.IsNotice());

    // The answer to bob's own request must still be the last thing he heard after ann speaks.
    bob.Ask({ChatVerb::Unsubscribe, "town-1"});
    ann.Say("town-1", "gone?");
    EXPECT_EQ(bob.heard.back().verb, ChatVerb::Unsubscribe);
}

TEST_F(ChatServiceTest, RefusesWhatAMemberMayNot)
{
    EXPECT_TRUE(ChatCaller(services, "no token").isClosed);
    // These two come before ann's first Join: a Hello with the wrong text leaves the connection as
    // uninitialised as none at all.
    EXPECT_EQ(ann.Ask({ChatVerb::Subscribe, "world"}).error, ChatError::NotInitialised);
    EXPECT_EQ(ann.Ask({ChatVerb::Hello, "", "another game"}).error, ChatError::NotInitialised);

    ann.Join("world");
    ann.Join("notice");
    const std::pair<ChatRequest, ChatError> cases[] = {
        {{ChatVerb::Line, "notice", "free gems"}, ChatError::Forbidden},
        {{ChatVerb::Line, "town-1", "from outside"}, ChatError::Forbidden},
        {{ChatVerb::History, "town-1", "", 5}, ChatError::Forbidden},
        {{ChatVerb::Line, "world", ""}, ChatError::Invalid},
        {{ChatVerb::Line, "world", "\xff"}, ChatError::Invalid},
        {{ChatVerb::Line, "world", std::string(MostChatLineLength + 1, 'x')}, ChatError::Invalid},
        {{ChatVerb::NickName, "", std::string(25, 'x')}, ChatError::Invalid},
        {{ChatVerb::Subscribe, "Not An Id"}, ChatError::Invalid},
    };
    for (const auto& [request, error] : cases)
        EXPECT_EQ(ann.Ask(request).error, error) << request.text;

    // With "world" and "notice" ann is in two channels, so 3 to 8 fill up eight places and the
    // ninth is refused.
    for (int channel = 3; channel <= 9; ++channel)
        EXPECT_EQ(ann.Ask({ChatVerb::Subscribe, std::to_string(channel)}).error == ChatError::None, channel <= 8);
    ann.session->Receive("no record");
    EXPECT_TRUE(ann.isClosed);
}

TEST_F(ChatServiceTest, ABarredPlayerOnlyReads)
{
    services.ImportPlayer(R"({"user": {"chat_block": "Y"}})", "barred");
    ChatCaller barred(services, LogIn("guest-barred").token);
    barred.Join("world");
    EXPECT_EQ(barred.Say("world", "let me"), ChatError::Forbidden);
    services.Announce("world", "no");
    EXPECT_TRUE(barred.heard.back().messages.at(0).IsNotice());
}

TEST_F(ChatServiceTest, AFloodIsStoppedAndANewConnectionGainsNothing)
{
    ann.Join("world");
    for (int line = 0; line < 5; ++line)
        EXPECT_EQ(ann.Say("world", "spam"), ChatError::None);

    // The second connection closes the first, and the first session is then destroyed, yet the
    // sixth line is still too fast: the count belongs to the player and not to the connection.
    ChatCaller again(services, annLogin.token);
    EXPECT_TRUE(ann.isClosed);
    ann.session.reset();
    again.Join("world");
    EXPECT_EQ(again.Say("world", "spam"), ChatError::TooFast);
    RunSeconds(1.1);
    EXPECT_EQ(again.Say("world", "sorry"), ChatError::None);
}

TEST_F(ChatServiceTest, KeepsTheLatestLinesAndForgetsAnEmptyRoom)
{
    for (int line = 1; line <= 60; ++line)
        services.Announce("world", std::to_string(line));
    ann.Join("world");
    const auto latest = ann.Ask({ChatVerb::History, "world", "", 1000}).messages;
    ASSERT_EQ(latest.size(), 50);
    EXPECT_EQ(latest.front().content, "60");
    EXPECT_TRUE(ann.Ask({ChatVerb::History, "world", "", -1}).messages.empty());

    RunSeconds(5);
    services.Announce("world", "61");
    const auto asked = [this](const std::string& search, int limit, int offset, bool isOldestFirst) {
        std::string lines;
        for (const ChatMessage& message :
             ann.Ask({ChatVerb::History, "world", search, limit, offset, isOldestFirst}).messages)
            lines += fmt::format("{} ({} s) ", message.content, message.secondsAgo);
        return lines;
    };
    EXPECT_EQ(asked("", 2, 0, false), "61 (0 s) 60 (5 s) ");
    EXPECT_EQ(asked("", 2, 1, true), "13 (5 s) 14 (5 s) ");
    // The offset counts matches only: newest first, "3" is found in 53, 43, 39, 38 and 37, and the
    // first two are skipped.
    EXPECT_EQ(asked("3", 3, 2, false), "39 (5 s) 38 (5 s) 37 (5 s) ");
    EXPECT_EQ(asked("", 9, 49, false), "12 (5 s) ");
    EXPECT_EQ(asked("", 9, 1000, false) + asked("none", 9, -1, false), "");

    ann.Join("raid-1");
    ann.Say("raid-1", "secret");
    // Ann was the only member, so the room's lines must go with her session, before bob joins.
    ann.session.reset();
    bob.Join("raid-1");
    EXPECT_TRUE(bob.Ask({ChatVerb::History, "raid-1", "", 10}).messages.empty());
}

} // namespace
