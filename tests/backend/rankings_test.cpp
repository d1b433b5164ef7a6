/*
 * Plays one guest against the three made-up rankers and checks the places shown, the rewards
 * mailed and what is kept of old or mistyped data. The fixture's tests post scores, move the
 * server's clock past the end of a day or a week, and then read the ranking or the mailbox. Their
 * steps build on each other, since a score counts for the period in which it was posted. The last
 * two tests do without the fixture: one upgrades a database with an early layout, the other starts
 * a server on flawed files.
 */
#include "backend/schema.h"
#include "tests/backend/server_test.h"

namespace {

struct Rankings : ServerTest {
    RankingInfo Load() { return client.Post<RankingInfo>("rank", {{"read", ""}}); }

    // Each entry ends with a space, the last one too, so the expected texts must end with one.
    static std::string Listed(const std::vector<DayRaid>& rows)
    {
        std::string text;
        for (const DayRaid& row : rows)
            text += fmt::format("{}.{} ", row.rank, row.nick);
        return text;
    }
};

TEST_F(Rankings, ARaidScoreRanksTodayAndAllOfNextWeek)
{
    Update("nick_update", {"nickname", "Me"});
    client.Save({client.List<UserSkin>("raid_item", {{false, "hat", "h_item3"}})});
    // The lower score comes second on purpose: 150 must not replace the 200 that is already
    // booked.
    for (const char* score : {"200", "150"})
        Update("maxraid_update", client.Secret("maxraid", score));

    const RankingInfo today = Load();
    // The guest's 200 ties with Bee's, so both are second and Cat, the fourth of four, gets rank 4
    // rather than 3.
    EXPECT_EQ(Listed(today.dayRaid), "1.Ace 2.Me 2.Bee 4.Cat ");
    EXPECT_EQ(today.dayRaid.at(1).skinItem.at(0).skinName, "h_item3");
    EXPECT_EQ(ToJson(today.myRank), R"({"week":[],"day":[{"rank":"2","max":"200"}]})");

    EXPECT_EQ(client.Load().user->maxRaid, 200);

    // The score is from Monday the 5th, so its week ends on Sunday the 11th. The weekly list shows
    // the week before the current one, so it holds the score until the last second of Sunday the
    // 18th.
    SetTime("2026-01-18 23:59:59");
    EXPECT_EQ(ToJson(client.Load().myRank), R"({"week":[{"rank":"2","max":"200"}],"day":[]})");
    EXPECT_EQ(Listed(Load().weekRaid), "1.Ace 2.Me 2.Bee 4.Cat ");
    SetTime("2026-01-19 00:00:00");
    EXPECT_EQ(Listed(Load().weekRaid), "1.Ace 2.Bee 3.Cat ");
}

TEST_F(Rankings, TheBandThatWasShownIsPaidOnceWhenItsPeriodIsOver)
{
    // Stage 25 lies between Ace's 30 and Bee's 20. Second of four is 50 percent, so the band that
    // ends at 50 applies and promises 500.
    client.Post("user_proc", {{"type", "stage_update"}, {"stage", "25"}, client.Secret("maxstage", "25")});
    // With 19 the guest is third of four, or 75 percent. That is past the band that ends at 50, so
    // the last one applies and pays 7.
    Update("defense_update", client.Secret("maxdefense", "19"));
    EXPECT_EQ(ToJson(Load().dayStage.at(1)), R"({"idx":"2","pro":"50","stage":"25","compen":"500"})");
    EXPECT_EQ(Load().dayDefense.at(0).maxDefense, "20");
    EXPECT_EQ(MailedGoods(), "");

    // The defense ranking is settled by the day and the stage ranking by the week, so only the
    // coins have come on Tuesday.
    SetTime("2026-01-06 00:00:00");
    EXPECT_EQ(MailedGoods(), "honor_coin 7");
    SetTime("2026-01-20 00:00:00");
    // This login makes him present in the week of the 19th, which is what earns the second 500
    // below. The week of the 12th, when he stayed away, brings nothing.
    client.LogIn();
    EXPECT_EQ(MailedGoods(), "dia 500, honor_coin 7");

    SetTime("2026-01-27 00:00:00");
    EXPECT_EQ(MailedGoods(), "dia 500, dia 500, honor_coin 7") << "he was there, though he reached no further stage";
}

TEST_F(Rankings, TheBestDefenseCountsOnEachDayWithARun)
{
    // On the first day 25 kills make him second of four, worth 70. The 3 kills of the next day
    // would put him last, worth 7, but his best still counts and brings 70 again.
    for (const auto& [kills, nextDay] : {std::pair("25", "2026-01-06 00:00:00"), {"3", "2026-01-07 00:00:00"}}) {
        Update("defense_update", client.Secret("maxdefense", kills));
        SetTime(nextDay);
    }
    // No run follows on the 7th or the 8th, so these days add no mail.
    SetTime("2026-01-09 00:00:00");
    EXPECT_EQ(MailedGoods(), "honor_coin 70, honor_coin 70");
}

TEST_F(Rankings, PayForEachPeriodOnceWhateverTheClockDoes)
{
    // When the player is there, by the server's clock, and how many rewards of each ranking have come by then.
    using Visits = std::vector<std::pair<std::string, int>>;
    // Successive dates differ in both day and week, so the daily and the weekly ranking owe the
    // same number of rewards. In "a week ahead", the 14th pays for the week of the 5th; going back
    // to the 7th and on to the 14th pays nothing more, and the 21st pays for the week of the 14th.
    const std::pair<const char*, Visits> cases[] = {
        {"a day ahead", {{"01-11", 0}, {"01-12", 1}, {"01-11", 1}, {"01-12", 1}, {"01-19", 2}}},
        {"a week ahead", {{"01-07", 0}, {"01-14", 1}, {"01-07", 1}, {"01-14", 1}, {"01-21", 2}}},
        {"two weeks ahead", {{"01-07", 0}, {"01-21", 1}, {"01-07", 1}, {"01-14", 1}, {"01-21", 2}, {"01-28", 3}}},
        {"ahead week by week", {{"01-07", 0}, {"01-14", 1}, {"01-21", 2}, {"01-07", 2}, {"01-14", 2}, {"01-28", 3}}},
        {"a week back", {{"01-14", 0}, {"01-07", 0}, {"01-14", 1}, {"01-21", 2}}},
        {"a week back before a long absence", {{"01-07", 0}, {"01-14", 1}, {"01-07", 1}, {"01-28", 2}}},
        {"a year ahead", {{"01-07", 0}, {"12-30", 1}, {"01-07", 1}, {"01-14", 1}, {"01-21", 2}}},
        {"right", {{"01-07", 0}, {"01-28", 1}}},
    };
    for (const auto& [clock, visits] : cases) {
        SCOPED_TRACE(clock);
        // The case's label serves as the guest's name, so each case starts with a new player and
        // an empty mailbox.
        client.LogIn(clock);
        // Sets of mail ids count a mail once, however many visits find it in the list.
        std::set<std::string> stageRewards, defenseRewards;
        for (const auto& [date, rewards] : visits) {
            SetTime(("2026-" + date + " 12:00:00").c_str());
            client.Post("user_proc", {{"type", "stage_update"}, {"stage", "25"}, client.Secret("maxstage", "25")});
            Update("defense_update", client.Secret("maxdefense", "19"));
            for (const Post& post : Mail())
                (post.item.at(0).type == "dia" ? stageRewards : defenseRewards).insert(post.idx);
            EXPECT_EQ(stageRewards.size(), rewards) << date;
            EXPECT_EQ(defenseRewards.size(), rewards) << date;
        }
    }
}

TEST(OldDatabases, KeepTheRankingsThatAreUnpaid)
{
    using Rankings = std::map<std::string, std::string>;
    // Each date is the first period still unpaid on that board. A board without a date, such as
    // the second player's defense, has nothing to pay.
    const Rankings unpaid[] = {{{"stage", "2026-01-12"}, {"defense", "2026-01-14"}}, {{"stage", "2026-01-05"}}};
    const engine::TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "services.sqlite";
    {
        // Only the first step of the schema is applied here. The block closes this database before
        // the full schema opens the same file and upgrades it.
        backend::Database old(file, std::span(backend::Schema).first(1));
        // The aggregate yields one row even while the table is empty, so the first player gets in
        // too. It also tells the two apart, with 0 and then 1.
        for (const Rankings& rankings : unpaid)
            old.Run("INSERT INTO players SELECT NULL, 'guest', count(*), ? FROM players",
                    {backend::Blob{ToMessagePack(std::map<std::string, Rankings>{{"unpaidRankings", rankings}})}});
        // Crosses two players, three boards and three periods into 18 scores, of which six must
        // come out as unpaid.
        old.Run("INSERT INTO scores SELECT id, board, period, 9 FROM players, "
                "(SELECT 'stage' AS board UNION SELECT 'defense' UNION SELECT 'raid_day'), "
                "(SELECT '2026-01-05' AS period UNION SELECT '2026-01-12' UNION SELECT '2026-01-14')");
    }
    EXPECT_THAT(backend::Database(file, backend::Schema)
                    .Rows<std::string>("SELECT player || board || period FROM scores WHERE is_unpaid"),
                testing::UnorderedElementsAre("1stage2026-01-12", "1stage2026-01-14", "1defense2026-01-14",
                                              "2stage2026-01-05", "2stage2026-01-12", "2stage2026-01-14"));
}

TEST(HandWrittenFiles, DoWithoutWhatIsMistyped)
{
    backend::ServiceOptions options = SmallServer();
    // Bee's score is a text and Cat's row is an object, so just these two rows are dropped. A lost
    // comma, as in the next two files, spoils the text as a whole, yet their lists must still be
    // answered.
    options.replacedFiles["Rankings.json"] = R"({"rankers": [["Ace", 3], ["Bee", "2"], {"nik": "Cat"}, ["Dot", 1]]})";
    options.replacedFiles["Notices.json"] = R"({"notices": [{"title": "Hello"} {"title": "there is no comma"}]})";
    options.replacedFiles["Shop.json"] = R"({"products": [{"idx": "keys"} {"idx": "there is no comma"}]})";
    options.replacedFiles["Gifts.json"] = R"({"startMoney": {"diamond": 7}, "coupons": {"HELLO": {"days": "two"}},
        "welcome": [{"title": "Hello", "days": "two"}, {"title": "Welcome"}]})";
    TestServices server(options);
    WireClient client{server.services};
    client.LogIn();

    const UserInfo player = client.Load();
    EXPECT_EQ(player.status, "SUCESS");
    EXPECT_EQ(player.money->diamond, 7);
    EXPECT_THAT(player.postList, testing::ElementsAre(testing::Field(&Post::title, "Welcome")));
    EXPECT_THAT(player.dayRaid,
                testing::ElementsAre(testing::Field(&DayRaid::nick, "Ace"), testing::Field(&DayRaid::nick, "Dot")));
    for (const char* list : {"notice_list", "shop_list_ios_v2"})
        EXPECT_EQ(client.Post(list).status, "SUCESS") << list;
}

} // namespace
