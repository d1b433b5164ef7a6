/*
 * Checks what the server keeps of a player's uploads and what it tells the client about time. Most
 * tests save parts of the player in encrypted form, then load them again through the same client,
 * or through a new one on the same data folder. Where a request is to arrive twice, it is made
 * once and sent twice, because the server knows a repetition by the request itself; a new call to
 * Save is a new save.
 */
#include "tests/backend/server_test.h"

namespace {

using Saves = ServerTest;
using testing::HasSubstr;

// The literal is split before "code" because its c is a hex digit, which the escape in front would
// swallow. The length is given because the text holds zero bytes, at the first of which a plain
// conversion would stop.
TEST_F(Saves, APlayerIsFoundAgainAfterARestartAndByNobodyElse)
{
    // A row with a member that this version doesn't know, and a number that is wider than it need be.
    const std::string verbatim("\x91\x82\xa4"
                               "code"
                               "\xa1w\xa3new\xd2\0\0\0\x01",
                               18);
    client.Save({client.Money({.gold = 12}), {"weapon", client.cipher.EncryptPacked(verbatim)}});

    // Opens the same folder anew, so whatever it finds must have been stored there and not just
    // held in memory.
    backend::Services restarted({.dataFolder = serverFolder.path});
    WireClient again(restarted), stranger(restarted);
    again.LogIn();
    stranger.LogIn("guest-2");

    EXPECT_EQ(again.Load().money->gold, 12);
    // Looks at the raw reply, since reading it into a struct would lose the unknown member and the
    // width of the number.
    EXPECT_THAT(Decompress(again.transport(again.Make("user_info"))), HasSubstr(verbatim));
    const UserInfo fresh = stranger.Load();
    EXPECT_EQ(std::tuple(fresh.money->gold, fresh.weapon.size(), fresh.user->stage, fresh.user->jobPage),
              std::tuple(0, 0, 0, "0"));
}

TEST_F(Saves, EachPartIsAnsweredUnderTheNameThatTheClientReads)
{
    client.Save({client.List<Quest>("infqu_today", {{.code = "dq_1"}}),
                 client.List<Book>("book", {{}, {}}),
                 client.List<Costume>("costume", {{}}),
                 client.List<Status>("stats", {{}}),
                 client.List<PassUser>("pass_user", {{PassGoals{.progress = 7}, {{}}}}),
                 {"system_ability", client.cipher.EncryptData(AbilityStatusData{.step = 3})}});
    // The name to read by can differ from the name to save by: "book" is read as "collection",
    // "costume" as "CostumeDataInfo" and "stats" as "status".
    const auto read = [&](const char* part) { return client.Make("user_info", {{"read", part}}); };

    EXPECT_EQ(client.Send<QuestInfo>(read("infqu_today")).infqu.at(0).code, "dq_1");
    EXPECT_EQ(client.Send<BookData>(read("collection")).book.size(), 2u);
    EXPECT_EQ(client.Send<CostumeData>(read("CostumeDataInfo")).costume.size(), 1u);
    EXPECT_EQ(client.Send<StatusData>(read("status")).stats.size(), 1u);
    EXPECT_EQ(client.Send<AbilityStatusInfo>(read("system_ability")).ability.step, 3);
    EXPECT_EQ(client.Send<PassUser>(read("pass_user")).goal->progress, 7);
    EXPECT_EQ(client.Send(read("season_user")).status, "SUCESS");
    EXPECT_TRUE(client.Send<AccountInfo>(read("time")).user);
    // No hat was saved, yet the reply must name the list and give it as empty (0x90 in
    // MessagePack) rather than leave it out.
    EXPECT_THAT(Decompress(client.transport(read("hat"))), HasSubstr("\xa3hat\x90"));
    EXPECT_EQ(client.Send(read("players")).ecode, "777");
}

TEST_F(Saves, NothingOfAFlawedPostIsStored)
{
    // In order: a list that ends too early, a map in place of a list, two members of a wrong type,
    // a list that is too long, a text that is no Base64, a part that was compressed but not
    // encrypted, a day that February lacks, and a mail that doesn't exist.
    const Form flaws{{"hat", client.cipher.EncryptPacked("\x92\x01")},
                     {"hat", client.cipher.EncryptPacked("\x80")},
                     {"hat", client.cipher.EncryptPacked("\x91\x81\xa3use\x05")},
                     {"system_ability", client.cipher.EncryptPacked("\x81\xa4step\xc3")},
                     {"hat", client.cipher.EncryptData(std::vector<int>(300'000))},
                     {"hat", "not even Base64"},
                     {"money", ToBase64(Compress("\x80"))},
                     {"last_refresh", "2026-02-30 00:00:00"},
                     client.Secret("postidx", "404")};
    // A valid weapon goes ahead of each flaw. Were the parts stored one by one, it would show up
    // in the load below.
    for (const FormValue& flaw : flaws)
        EXPECT_EQ(client.Save({client.List<Weapon>("weapon", {{}}), flaw}).status, "FAIL") << flaw.key;

    backend::Request forged = client.Make("item_proc_v2", {client.List<Weapon>("weapon", {{}}), {"item_msg", "one"}});
    // Changes the body after it was signed and keeps its length, so that only the signature can
    // give it away.
    forged.body.replace(forged.body.find("=one&"), 5, "=two&");
    EXPECT_EQ(client.Send(forged).ecode, "777");
    EXPECT_THAT(client.Load().weapon, testing::IsEmpty());
    EXPECT_EQ(client.Save({}).status, "SUCESS");
}

TEST_F(Saves, ARepeatedSaveDoesNotUndoALaterOne)
{
    const backend::Request first = client.Make("item_proc_v2", {client.Money({.gold = 1})});
    client.Send(first);
    client.Save({client.Money({.gold = 2})});
    SetTime("2026-01-06 12:00:00");

    // The repetition is answered as a success with the present time, Tuesday being day 2, but the
    // gold stays at the later save's 2.
    const BaseData repeated = client.Send(first);
    EXPECT_EQ(std::tie(repeated.status, repeated.sTime, repeated.yoil), std::tuple("SUCESS", "2026-01-06 12:00:00", 2));
    EXPECT_EQ(Money().gold, 2);
}

TEST_F(Saves, TheClientTurnsTheDayOnceItHasLoadedThePlayer)
{
    client.Load();
    EXPECT_EQ(client.Save({{"last_refresh", "2026-01-05 12:00:00"}}).refreshTime, "2026-01-05 12:00:00");
    // Midnight has passed, but the server goes on naming the old refresh time until the client
    // itself sends a new one. Even the refused purchase below carries it.
    SetTime("2026-01-06 08:00:00");

    EXPECT_EQ(client.LogIn().lastUpdate, "2026-01-05 12:00:00");
    EXPECT_EQ(client.Post("chatting_list").refreshTime, "");
    const UserInfo whole = client.Load();
    EXPECT_EQ(std::tie(whole.user->refreshTime, whole.lastUpdate),
              std::tuple("2026-01-05 12:00:00", "2026-01-05 12:00:00"));
    EXPECT_EQ(Buy("no such thing").refreshTime, "2026-01-05 12:00:00");

    const BaseData saved = client.Save({{"last_refresh", "2026-01-06 08:00:00"}});
    EXPECT_EQ(std::tie(saved.refreshTime, saved.lastUpdate), std::tuple("2026-01-06 08:00:00", "2026-01-06 08:00:00"));
}

TEST_F(Saves, NamingTheHeroBeforeHisRecordsAreReadDoesNotShortenTheTimeAway)
{
    EXPECT_EQ(client.Load().lastUpdate, "") << "a newcomer has not been away";
    client.Save({});
    SetTime("2026-01-05 23:00:00");
    client.LogIn();
    // Naming the hero changes the player at 23:00, but the time away must still count from the
    // save at noon.
    EXPECT_EQ(client.Post("user_proc", {{"type", "nick_update"}, {"nickname", "Hunter7"}}).status, "SUCESS");
    EXPECT_EQ(client.Load().lastUpdate, "2026-01-05 12:00:00");
}

TEST_F(Saves, RefusedGoodsAreNamedOnceEvenIfThatReplyIsLost)
{
    services.Change([](auto& switches) { switches.refusedGoods = {{"dia", "", "5"}}; });
    const backend::Request save = client.Make("item_proc_v2");
    // The save is carried out and only its reply is lost. The repetition must therefore still name
    // the refused goods, while the next new save must not.
    services.Inject({Fault::LoseReply});
    EXPECT_FALSE(services.Handle(save).response);

    EXPECT_EQ(client.Send<PostInfo>(save).errorItem.size(), 1u);
    EXPECT_EQ(client.Save({}).errorItem.size(), 0u);
}

} // namespace
