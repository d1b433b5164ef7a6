/*
 * Drives the real game with scripted taps to check what a single press on the receive-all button
 * does to a mailbox. ClaimAll imports a player with no diamonds who holds the given mails and
 * presses the button; the tests then read the balance, the remaining mails or the pictures on
 * screen.
 */
#include "game/data/data_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

using namespace game;

namespace {

struct FullMailbox : DrivenTest {
    FullMailbox() : DrivenTest(game::Boot) {}

    /// Claims one mail for each of these lists of goods.
    void ClaimAll(const std::vector<std::string>& mails)
    {
        std::string list;
        // Ids run down from mails.size() to 1, so mails[0] always gets idx 1 and the unsigned
        // counter stops at zero without wrapping.
        for (size_t id = mails.size(); id > 0; --id)
            list += fmt::format(R"({}{{"idx": "{}", "enddate": "2099-01-01 00:00:00", "item": {}}})",
                                list.empty() ? "" : ",", id, mails[id - 1]);
        services.ImportPlayer(
            fmt::format(
                R"({{"user": {{"nick": "Hunter7"}}, "startGame": "Y", "money": {{"diamond": 0}}, "mail": [{}]}})",
                list),
            "the test's player");
        Play({"go BattleScene", "tap MenuBtn", "run 0.5", "tap SubMenu/Post", "run 0.5", "tap AllReceiveBtn", "run 3"});
    }
};

TEST_F(FullMailbox, IsEmptiedByOnePressHoweverManyMailsItHolds)
{
    constexpr int Mails = 2100;
    ClaimAll(std::vector<std::string>(Mails, R"([["dia", "", "1"]])"));
    Play({"read NoMailObj", "restart", "go BattleScene"});
    EXPECT_EQ(DataManager::Instance()->goods.diamond, Mails);
}

TEST_F(FullMailbox, KeepsTheMailWhoseGoodsOnlyALaterVersionKnows)
{
    ClaimAll({R"([["dia", "", "5"], ["gold", "", "many"]])", R"([["dia", "", "10"], ["pet", "pet_item1", "1"], []])",
              R"([["dia", "", "20"], ["sun_coin", "", "1"]])", R"([["dia", "", "20"], ["equip", "w_item99", "1"]])"});
    Play({"restart", "go BattleScene"});
    // 15 is 5 + 10: the amount "many" and the empty entry do not hold their mails back, while the
    // two mails with sun_coin and w_item99 stay whole, their 20 diamonds unpaid.
    EXPECT_EQ(DataManager::Instance()->goods.diamond, 15);
    EXPECT_EQ(DataManager::Instance()->postList.size(), 2);
}

TEST_F(FullMailbox, ShowsEveryKindOfGearByTheSamePicture)
{
    ClaimAll({R"([["weapon", "", "1"]])", R"([["armor", "", "1"]])", R"([["hat", "", "1"]])"});
    for (const char* mail : {"PostItem[1]", "PostItem[2]", "PostItem[3]"})
        EXPECT_EQ(Do(fmt::format("read {}/ProductImg", mail)), "ico_post_equip");
}

} // namespace
