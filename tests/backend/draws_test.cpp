/*
 * Checks the server's paid and free draws against the real game tables: prices, counters, odds,
 * daily limits and raid rewards. Most tests first set the player's state with Become or upload it
 * with the request, then compare the reply and the stored record with the tables or with sums done
 * by hand.
 */
#include "tests/backend/server_test.h"
#include "tests/support/real_tables.h"

namespace {

using Draws = ServerTest;
using testing::Each;
using testing::StartsWith;

TEST_F(Draws, EquipmentCostsItsPriceAndRaisesTheCounter)
{
    // Just enough for all four draws: 370 + 1000 + 3000 + 10000 = 14370. The next draw then fails
    // for want of diamonds.
    Become(R"({"money": {"diamond": 14370}})");
    for (const auto& [count, kind, prefix, left] : {std::tuple(10, "weapon", "w_item", 14000),
                                                    {30, "hat", "h_item", 13000},
                                                    {90, "armor", "d_item", 10000},
                                                    {300, "weapon", "w_item", 0}}) {
        const auto drawn = client.Post<GachaInfo>("draw_proc", Draw(count, kind));
        EXPECT_THAT(drawn.items, testing::AllOf(testing::SizeIs(count), Each(StartsWith(prefix))));
        EXPECT_EQ(drawn.dia, left);
    }
    EXPECT_EQ(client.Post("draw_proc", Draw(10)).ecode, "504");
    // The purse is empty by now, so 777 instead of 504 shows that an unknown count or kind is
    // refused before the price is looked at.
    EXPECT_EQ(client.Post("draw_proc", Draw(11)).ecode, "777");
    EXPECT_EQ(client.Post("draw_proc", Draw(10, "ring")).ecode, "777");
    // 10 + 30 + 90 + 300 = 430; the refused draws add nothing.
    EXPECT_EQ(client.Load().user->draw, 430);
}

TEST_F(Draws, EachItemRaisesTheOddsOfTheNext)
{
    constexpr int Rounds = 20, Count = 300;
    // The highest counter that still belongs to the first level. If the level were fixed for a
    // whole request, all 300 items would follow the old odds instead of those of the next level.
    const int lastOfLevel = RealTables().drawLevel.First()->sumExp - 1;
    const auto& nextLevel = *RealTables().drawLevel.GetLevelOfDraws(lastOfLevel + 1);
    std::map<std::string, double> percents;
    for (int round = 0; round < Rounds; ++round) {
        Become(fmt::format(R"({{"money": {{"diamond": 10000}}, "user": {{"draw": {}}}}})", lastOfLevel));
        // Each item weighs 100 / 6000 of a percent, so the sums can be compared with the table's
        // percentages directly.
        for (const std::string& code : client.Post<GachaInfo>("draw_proc", Draw(Count)).items)
            percents[code] += 100.0 / (Rounds * Count);
    }
    for (const auto* odds : RealTables().gachaLevelData.GetGachaLevels(nextLevel.level)) {
        EXPECT_NEAR(percents["w_" + odds->type], odds->percent, 2) << odds->type;
        // What is left at the end would be a code that the level's table does not hold.
        percents.erase("w_" + odds->type);
    }
    EXPECT_THAT(percents, testing::IsEmpty());
}

TEST_F(Draws, TheOroraAfterEveryThreeThousandIsOfTheBestGrade)
{
    Become(R"({"money": {"diamond": 1001}, "user": {"draw_orora": 5996}})");
    EXPECT_EQ(client.Post("draw_proc_orora", Draw(300, "orora")).ecode, "777");
    const auto drawn = client.Post<GachaInfo>("draw_proc_orora", Draw(10, "orora"));
    // The ten items have the numbers 5997 to 6006, so the one at index 4 is number 6001, the first
    // after two full three thousands.
    EXPECT_THAT(drawn.items.at(4), testing::MatchesRegex("o_item(17|18|19|20)"));
    EXPECT_EQ(std::tie(drawn.drawOrora, drawn.draw, drawn.dia), std::tuple(6006, 0, 1));
}

TEST_F(Draws, AdvertisementsPayFiveTimesADay)
{
    // The client says how many it has seen, both in the secret code and in its quest progress. A
    // number that does not fit the server's own count is answered with 700.
    const auto watch = [&](int seen) {
        return client.Post<GachaInfo>("draw_proc", {{"type", "adrand"},
                                                    client.Secret("code", fmt::format("{}_{}", client.token, seen)),
                                                    client.List<Quest>("infqu_today", {{.progress = seen}})});
    };
    EXPECT_EQ(watch(1).ecode, "700");
    for (int seen = 0; const size_t items : {5, 10, 20, 30, 30})
        EXPECT_EQ(watch(seen++).items.size(), items);
    EXPECT_EQ(watch(5).ecode, "700");
    // The last accepted upload said 4; the refused one with 5 was not stored.
    EXPECT_EQ(client.Load().infquToday.at(0).progress, 4);

    SetTime("2026-01-06 00:00:00");
    EXPECT_EQ(client.Post<AdrandInfo>("user_info", {{"read", "adrand"}}).adrand.count, 0);
    EXPECT_EQ(watch(0).dia, 1000);

    // The clock steps back over midnight and passes it again.
    SetTime("2026-01-05 23:59:58");
    // One was watched on the 6th, so this is the second and gives 10. Going back to an earlier
    // date does not start a new day, nor does reaching the 6th again.
    EXPECT_EQ(watch(1).items.size(), 10u);
    SetTime("2026-01-06 00:00:01");
    EXPECT_EQ(watch(2).items.size(), 20u);

    // So it does before anybody has watched one on the new day.
    SetTime("2026-01-07 00:00:00");
    // Loading lets the server see the new day before the clock goes back. The advertisement
    // watched at 23:59:58 then counts towards the 7th.
    client.Load();
    SetTime("2026-01-06 23:59:58");
    EXPECT_EQ(watch(0).items.size(), 5u);
    SetTime("2026-01-07 00:00:01");
    EXPECT_EQ(watch(1).items.size(), 10u);
}

TEST_F(Draws, TheSlotMachinePaysIntoTheUploadedPurse)
{
    const auto pull = [&](int64_t pieces) {
        return client.Post<VendingMachineInfo>(
            "roulette_proc", {{"type", "ven"}, {"count", "10"}, client.Money({.diamond = 7, .roulette = pieces})});
    };
    EXPECT_EQ(pull(9).ecode, "504");
    std::set<std::string> prizes;
    for (int round = 0; round < 20; ++round) {
        const VendingMachineInfo result = pull(12);
        // Each request uploads the purse afresh, so the sums start from 7 diamonds every round and
        // prizes do not add up between rounds.
        std::map<std::string, double> totals{{"gold", 0}, {"dia", 7}, {"ma", 0}};
        totals.at(result.formula.money) += result.formula.answer;
        prizes.insert(result.formula.money);

        EXPECT_GE(result.formula.answer, 10 * result.formula.mult);
        EXPECT_EQ(std::tuple(stod(result.gold), stod(result.dia), stod(result.ma), result.roulette),
                  std::tuple(totals["gold"], totals["dia"], totals["ma"], "2"));
        EXPECT_EQ(Money().gold, totals["gold"]);
    }
    EXPECT_EQ(prizes.size(), 3u);
}

TEST_F(Draws, ARaidGivesNoMoreThanItsLevelAllowsAndOnlyOnce)
{
    const auto claim = [&](const char* raid, const char* level, const char* count) {
        return client.Post<RaidItem>(
            "raiditem_proc",
            {{"level", level}, {"count", count}, {"raidid", raid}, {"mode", "multi"}, {"raidwave", "99"}});
    };
    const auto& level = *RealTables().multiRaidInfoData.GetMultiRaidInfo(2);
    const std::vector<std::string> items = claim("room", "2", "2000000000").items;

    // However large the claimed count and wave are, the level's table sets the limit.
    EXPECT_EQ(std::ssize(items), level.reward + 4 * level.clearReward + level.contributionReward);
    for (const std::string& index : items)
        EXPECT_TRUE(RealTables().multiRaidrewardInfoData.Find(stoi(index), 2)) << index;
    // The same room gets the same items again and no new roll, so a client that lost the reply can
    // ask once more.
    EXPECT_EQ(claim("room", "2", "2000000000").items, items);
    EXPECT_EQ(claim("next room", "2", "1").items.size(), 1u);
    EXPECT_EQ(claim("third room", "777", "1").ecode, "777");
    client.LogIn();
    EXPECT_EQ(claim("room", "2", "2000000000").items, items) << "the game has ended before it heard of them";
}

} // namespace
