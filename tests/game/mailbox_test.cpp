#include "game/data/data_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

using namespace game;

namespace {

struct FullMailbox : DrivenTest {
    FullMailbox() : DrivenTest(game::Boot) {}
};

TEST_F(FullMailbox, IsEmptiedByOnePressHoweverManyMailsItHolds)
{
    constexpr int Mails = 2100;
    std::string mail;
    for (int id = Mails; id > 0; --id)
        mail += fmt::format(R"({}{{"idx": "{}", "enddate": "2099-01-01 00:00:00", "item": [["dia", "", "1"]]}})",
                            mail.empty() ? "" : ",", id);
    services.ImportPlayer(
        fmt::format(R"({{"user": {{"nick": "Hunter7"}}, "startGame": "Y", "money": {{"diamond": 0}}, "mail": [{}]}})",
                    mail),
        "the test's player");
    Play({"go BattleScene", "tap MenuBtn", "run 0.5", "tap SubMenu/Post", "run 0.5", "tap AllReceiveBtn", "run 3",
          "read NoMailObj", "restart", "go BattleScene"});
    EXPECT_EQ(DataManager::Instance()->goods.diamond, Mails);
}

} // namespace
