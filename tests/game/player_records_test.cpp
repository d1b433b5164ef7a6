/*
 * Checks the player's records in memory and the form in which they are loaded and uploaded. Lists
 * are filled by Load or Add, and PackUpload turns a loaded one into MessagePack under the key from
 * FormKey, from which the whole player can be read again. The tests in between cover the purse,
 * the grades of items and the order of skills, all on plain PlayerData; only the last one needs a
 * world and its DataManager.
 */
#include "engine/record/json.h"
#include "game/data/data_manager.h"
#include "game/data/items.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/tables.h"
#include "tests/support/test_world.h"

#include <nlohmann/json.hpp>

using namespace game;
using namespace game::GameUtil;

namespace {

std::string Packed(std::string_view json)
{
    std::string bytes;
    Json::to_msgpack(Json::parse(json), bytes);
    return bytes;
}

// Screens keep the shared pointers, so Load must write into the old records. The held weapon is
// found again by its code and moves to the front with level 7; the second "w_item2" gets a record
// of its own instead of overwriting it. The ring held at index 1 takes whatever is now at index 1.
TEST(OwnedLists, AReloadCopiesIntoTheRecordsThatScreensHold)
{
    PlayerData player;
    player.weaponList.Load({{"w_item1"}, {"w_item2"}, {"w_item3"}});
    player.ringList.Load({{.code = "r_item1"}, {}});
    const auto weapon = player.weaponList.Share(*player.weaponList.Find("w_item2"));
    const auto ring = player.ringList.Share(player.ringList[1]);

    player.weaponList.Load({{"w_item2", 7}, {"w_item9"}, {"w_item2", 8}});
    player.ringList.Load({{}, {.code = "r_item6"}, {}});

    EXPECT_EQ(&player.weaponList[0], weapon.get());
    EXPECT_EQ(weapon->level, 7);
    EXPECT_EQ(player.weaponList[2].level, 8);
    EXPECT_EQ(player.weaponList.Find("w_item1"), nullptr);
    EXPECT_EQ(ring->code, "r_item6");
}

TEST(OwnedLists, ACopiedPlayerSharesNothing)
{
    PlayerData player;
    player.hatList.Add({"h_item1"});
    PlayerData copy = player;
    copy.hatList[0].count = 5;

    EXPECT_EQ(player.hatList[0].count, 0);
    // A copy also keeps which lists are loaded: Add has marked the hats, and nothing has touched
    // the armor.
    EXPECT_TRUE(copy.hatList.IsLoaded());
    EXPECT_FALSE(copy.armorList.IsLoaded());
}

TEST(PlayerRecords, TheAccountsNumbersMustBeWhole32BitTexts)
{
    const auto defense = [](std::string text) {
        // Level and job page are valid, so an error can come only from the defense.
        return GameData::Account::From({.level = "1", .jobPage = "0", .maxDefense = text}).maxDefense;
    };
    EXPECT_EQ(defense(" 42 "), 42);
    EXPECT_EQ(defense("-5"), -5);
    EXPECT_EQ(defense("+5"), 5);
    // 3000000000 is above the 32-bit limit of 2147483647; the others have no digits, more than one
    // sign, a gap after the sign or something left over after the number.
    for (const char* text : {"", "3000000000", "1.0", "4x", "+-4", "- 4"})
        EXPECT_THROW(defense(text), DataError) << text;
}

// The table's index decides the order, so "move" (0) comes before "chain". The blank skill is
// dropped and "xcut" is not added, as the player lacks it. The bonus is the 3 of the level 1 row,
// not the 9 of level 2, though the player's skill has level 4.
TEST(PlayerRecords, SkillsTakeTheOrderAndBonusOfTheirTable)
{
    Tables tables;
    tables.skillInfoData.SetCollection({{.index = 3, .code = "chain", .level = 2, .skillUseAtk = 9},
                                        {.index = 2, .code = "chain", .level = 1, .skillUseAtk = 3},
                                        {.index = 0, .code = "move"},
                                        {.index = 1, .code = "xcut"}});
    PlayerData player;
    player.InitSkillList(tables, std::vector<GameData::Skill>{{"chain", true, 4}, {""}, {"move"}});

    ASSERT_EQ(player.skillList.size(), 2);
    EXPECT_EQ(player.skillList[0].code, "move");
    EXPECT_EQ(player.GetCurrentSkill("chain")->level, 4);
    EXPECT_EQ(player.GetCurrentSkill("chain")->skillUseAtk, 3);
    EXPECT_EQ(player.GetCurrentSkill("xcut"), nullptr);
}

// Gold may go below zero: 100 - 150 = -50. The key amounts lose their fractions without being
// rounded down, which would give 5 - 3 = 2 instead of 3. 1e30 stops at INT64_MAX, and NAN or an
// unknown type changes nothing.
TEST(Purse, ChangesByTypeWithoutBoundsButNeverOverflows)
{
    PlayerData player{.goods = {.gold = 100, .majang = 1}};
    player.CalculateMoney(MoneyType::Gold, -150);
    player.CalculateMoney(MoneyType::Key, 5.9);
    player.CalculateMoney(MoneyType::Key, -2.9);
    player.CalculateMoney(MoneyType::Majang, 1e30);
    // A double has 53 bits for its digits and would lose the final 1, so whole amounts must be
    // added as integers.
    player.CalculateMoney(MoneyType::Skill, (1LL << 60) + 1);
    player.CalculateMoney(MoneyType::Diamond, NAN);
    player.CalculateMoney(MoneyType::None, 5);
    player.CalculateMoney(static_cast<MoneyType>(-1), 5);
    EXPECT_EQ(ToJson(player.goods),
              ToJson(GameData::Goods{.gold = -50, .majang = INT64_MAX, .key = 3, .skill = (1LL << 60) + 1}));
}

// All types are paid before the first is read, so two that shared a field would show a wrong
// amount.
TEST(Purse, EveryTypeHasAnAmountOfItsOwn)
{
    PlayerData player;
    const auto types = std::views::iota(0, static_cast<int>(MoneyType::RaidCoin) + 1);
    for (const int type : types)
        player.CalculateMoney(static_cast<MoneyType>(type), type + 1);
    for (const int type : types)
        EXPECT_EQ(Currency::Of(static_cast<MoneyType>(type))->Held(player.goods), type + 1);
}

TEST(Purse, TheArtifactCoinHasOneCodeInPricesAndAnotherInRewards)
{
    const GameData::Goods goods{.seasonPass = 1, .artifactCoin = 9};
    EXPECT_EQ(GetGoodsNameToValue(goods, "artifact"), 9);
    EXPECT_EQ(GetGoodsNameToValue(goods, "artifact_coin"), 0);
    EXPECT_EQ(GetGoodsNameToValue(goods, "season_pass"), 0);
    EXPECT_EQ(GetGoodsTypeName("artifact_coin"), "유물보따리");
    EXPECT_EQ(GetGoodsTypeName("artifact"), "");
}

TEST(Items, TheNumberOfACodeGivesGradeAndStars)
{
    // Four numbers make a grade: 1 to 4 give 1, 5 gives 2 and 28 gives 7. Numbers outside 1 to 28
    // fall back to grade 1.
    for (const auto [number, grade] : {std::pair{0, 1}, {4, 1}, {5, 2}, {28, 7}, {29, 1}, {-8, 1}})
        EXPECT_EQ(GetItemGrade(number), grade) << number;
    // Grade 3 begins at number 9, so 9 has one star and 12 has four.
    EXPECT_EQ(GetItemStarCount(9, 3), 1);
    EXPECT_EQ(GetItemStarCount(12, 3), 4);
    EXPECT_EQ(GetCardImage("d_item12").name, "Slot_Frame3");
    EXPECT_EQ(GetCardImage("w_item").name, "Slot_Frame1");
    EXPECT_EQ(GetItemGradeColor(7), Color::Rgb(0x235e73));
    EXPECT_EQ(GetItemGradeColor(8), White);
    EXPECT_EQ(GetItemGradeName(0), "");
}

// A list that was never loaded must give no upload at all, as an empty one could replace what the
// server holds. A list loaded as empty is a real value and is packed as "[]".
TEST(Uploads, NothingGoesThatWasNeverLoaded)
{
    PlayerData player;
    for (int upload = 0; upload <= static_cast<int>(Upload::Config); ++upload)
        EXPECT_FALSE(PackUpload(player, static_cast<Upload>(upload))) << upload;
    player.hatList.Load({});
    EXPECT_EQ(PackUpload(player, Upload::Hat), Packed("[]"));
}

TEST(Uploads, ComeBackInTheWholePlayerUnderTheirKeys)
{
    PlayerData player;
    player.armorList.Add({"d_item1"});
    player.connectList.Add({"conect0"});
    player.jobStackList.Add({{.type = "atk"}});
    player.questTodayList.Add({"dq_1"});
    player.eventQuestTodayList.Add({"eq_1"});
    player.abilityStatus.Load({2, 9, {{.grade = 6}}});
    player.passGoal.progress = 30;
    player.dayPassStates.Add({"day"});
    player.seasonPassStates.Add({"season"});

    MessagePackMap stored;
    // Lists that were not filled above give nothing and are skipped, so the expected player names
    // only the filled ones.
    for (int number = 0; number <= static_cast<int>(Upload::Config); ++number)
        if (const auto upload = static_cast<Upload>(number); const auto packed = PackUpload(player, upload))
            stored.AddPacked(FormKey(upload), *packed);

    const DBData::UserInfo expected{
        .armor = {{"d_item1"}},
        .infquToday = {{"dq_1"}},
        .connect = {{"conect0"}},
        .event2User = {{"eq_1"}},
        .jobStack = {{{.type = "atk"}}},
        .systemAbility = {2, 9, {{.grade = 6}}},
        .passUser = {{DBData::PassGoals{.progress = 30}, {{"day"}}}},
        .seasonUser = {{std::nullopt, {{"season"}}}},
    };
    EXPECT_EQ(ToJson(FromMessagePack<DBData::UserInfo>(stored.Bytes())), ToJson(expected));
}

TEST(Uploads, AreAllLoadedAgainButTheSkins)
{
    const std::vector<Upload> loaded = LoadedLists();
    // Even an empty player writes all its keys, which lets the loop look up each one.
    const Json wholePlayer = Json::parse(ToJson(DBData::UserInfo()));
    for (int number = 0; number <= static_cast<int>(Upload::Config); ++number) {
        const Upload list{number};
        if (list == Upload::Skin || list == Upload::RaidSkin)
            continue;
        EXPECT_EQ(std::ranges::count(loaded, list), 1) << FormKey(list);
        EXPECT_TRUE(wholePlayer.contains(FormKey(list))) << FormKey(list);
    }
}

// The ring's option is written with its default values instead of null, and "selected" is left out
// although it is set.
TEST(Uploads, AnEmptyRingStillHasItsOptionsAndNothingOfTheScreen)
{
    PlayerData player;
    player.ringList.Add({.selected = true});
    EXPECT_EQ(Json::from_msgpack(*PackUpload(player, Upload::Ring)), Json::parse(R"([{"uuid": null, "code": null,
        "own": false, "is_lock": false, "option": {"statsType": null, "level": 0, "value": 0}, "subOptions": []}])"));
}

struct PlayerHolder : WorldTest {
    DataManager& data = *DataManager::Instance();
};

// The book starts with monster 7 alone. Its first kill sets level 1 and raises the signal, its
// second only counts, and monster 8, which has no entry, adds nothing.
TEST_F(PlayerHolder, OnlyTheFirstKillOfAMonsterAsksForASave)
{
    int saves = 0;
    data.bookRegistered.Listen(data, [&] { ++saves; });
    data.bookList.Add({.code = 7});
    for (const int monster : {7, 8, 7})
        data.AddBookCount(monster);

    EXPECT_EQ(ToJson(data.bookList.ToVector()), R"([{"code":7,"level":1,"count":2}])");
    EXPECT_EQ(saves, 1);
}

} // namespace
