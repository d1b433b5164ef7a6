/*
 * Checks the game's real tables against each other and against the texts and art that are shipped
 * with them. One test expects the validator to find no fault, and the next breaks a copy of the
 * tables in known ways to show that each break is reported. The others go from table rows to
 * translations, sprites, skeleton skins, map templates and atlas pages, so a row that names
 * something absent fails with its own name or code.
 */
#include "engine/skeleton/skeleton_data.h"
#include "game/core/translations.h"
#include "tests/game/table_validator.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

#include <set>

using namespace game;
using namespace game::TableData;
using testing::IsEmpty;

namespace {

/// In UTF-8 the Hangul syllables, and nothing else that we write, begin with these bytes.
bool IsKorean(std::string_view text)
{
    // The syllables run from EA B0 80 to ED 9E A3. Bytes that continue a character lie below C0,
    // so a match can't come from the middle of another one.
    return text.find_first_of("\xEA\xEB\xEC\xED") != text.npos;
}

template <class Table>
void CollectKorean(const Table& table, std::set<std::string>& texts)
{
    // The columns come from the row's field descriptions, so a new string column is covered
    // without a change here. Columns of other shapes, such as lists, are passed over.
    for (const Field& field : FieldsOf<typename Table::Row>()) {
        if (const auto* column = std::get_if<shape::Plain<std::string>>(&field.type().shape)) {
            for (const auto& row : table)
                if (const std::string& text = column->At(field.In(Value::Of(row).address).address); IsKorean(text))
                    texts.insert(text);
        }
    }
}

std::set<std::string> KoreanIn(const auto&... tables)
{
    std::set<std::string> texts;
    (CollectKorean(tables, texts), ...);
    return texts;
}

void Change(auto& table, auto change)
{
    // Works on a copy of the rows and hands it back through SetCollection, so the table takes the
    // change as a whole.
    auto rows = table.Rows();
    change(rows);
    table.SetCollection(std::move(rows));
}

TEST(TableContent, EveryTableLoadsAndFitsTheOthers)
{
    Tables tables;
    ASSERT_TRUE(tables.LoadAll(TableFilesIn(PacksBesideProgram())));
    EXPECT_THAT(FindTableFaults(tables), IsEmpty());
}

TEST(TableContent, TheValidatorNamesEachFault)
{
    // A copy, so that the other tests still see the tables unbroken. The matcher below wants
    // exactly the listed faults in any order: a change that caused a second fault, or none, would
    // fail.
    Tables tables = RealTables();
    Change(tables.hatInfoData, [](auto& rows) { rows.pop_back(); });
    Change(tables.commonData,
           [](auto& rows) { std::erase_if(rows, [](auto& row) { return row.type == "wardRate"; }); });
    Change(tables.stageInfoData, [](auto& rows) { rows[5].monsterCode.push_back(9999); });
    Change(tables.attendanceInfoData, [](auto& rows) { rows[0] = {1, "diamonds", "", 5}; });
    // The validator divides the sum of this column by 100, so 100 more on one slot turns 100 into
    // the 101 expected below.
    Change(tables.rouletteInfoData, [](auto& rows) { rows[0].rateValue += 100; });
    Change(tables.multiRaidWaveInfoData, [](auto& rows) { rows[0].monList.clear(); });
    Change(tables.raidInfoData, [](auto& rows) { std::swap(rows[1], rows[2]); });
    // Rows count from 0 here. Mission 27 moves one place up, ahead of the stage mission that has
    // to come before its gate.
    Change(tables.tutorialData, [](auto& rows) { std::swap(rows[25], rows[26]); });
    Change(tables.questData, [](auto& rows) { rows.emplace_back(rows.back()).code = "dq_new"; });
    Change(tables.costumeData, [](auto& rows) { rows[0].type = "armour"; });
    Change(tables.petInfoData, [](auto& rows) { rows[0].costType = "magic_stones"; });
    Change(tables.eventQuestData, [](auto& rows) { rows[0].questType = "daily"; });
    // The validator passes over rows above a skill's first level, so the copy neither takes a
    // place in the order nor needs prices of its own.
    Change(tables.skillInfoData, [](auto& rows) { rows.emplace_back(rows[3]).level = 2; }); // Which is no fault.

    EXPECT_THAT(
        FindTableFaults(tables),
        testing::UnorderedElementsAre("no item level h_item28/250", "no setting initStatus/wardRate", "no monster 9999",
                                      "attendance cannot pay 5 of diamonds/", "the odds of the roulette add up to 101",
                                      "an empty list in place of each raid monster", "the tiers are out of order",
                                      "mission 27 comes before its job_lock", "no setting initQuestToday/dq_new",
                                      "no kind of costume armour", "no currency magic_stones for arrow",
                                      "quest eq_1 is on no list as daily"));
}

TEST(TableContent, EveryTextOfTheBuiltTablesIsTranslated)
{
    const Tables& t = RealTables();
    const std::set<std::string> texts = KoreanIn(
        t.commonData, t.stageInfoData, t.monsterInfoData, t.skillInfoData, t.passiveSkillInfo, t.buffInfoData,
        t.petSkillInfoData, t.exOpenInfoData, t.systemOpenInfoData, t.equipInfoData, t.ringInfoData, t.ringSubInfoData,
        t.artifactInfoData2, t.artifactPieceInfoData2, t.costumeData, t.manufactureInfoData, t.dailyDungeonInfo,
        t.dailyDungeonMonsterInfoData, t.dungeonBuildingData, t.dungeonPrisonInfoData, t.raidRankingDropInfoData,
        t.multiRaidWaveInfoData, t.questData, t.eventQuestData, t.tutorialData, t.storeInfoData);
    // Without this, a search that found no Korean at all would let the loop below pass with
    // nothing checked.
    ASSERT_THAT(texts, testing::Not(IsEmpty()));

    const Pack builtin(PacksBesideProgram() / "builtin.tar");
    const Translations translations(builtin.files.at("LocalizedDataFile.json"), "the built-in texts");
    for (const std::string& text : texts)
        EXPECT_TRUE(translations.Find(text)) << text;
}

TEST(TableContent, ItemsMonstersAndPlacesAreDrawn)
{
    TestWorld world;
    const Tables& tables = RealTables();

    const auto hero = Load<SkeletonData>("Hero");
    for (const EquipInfo& item : tables.equipInfoData)
        EXPECT_TRUE(HasSprite({"AtlasThumnail", item.imagePath})) << item.code;
    const auto pet = Load<SkeletonData>("Pet");
    // Pets have a skeleton of their own; costumes of the other types are skins of the hero.
    for (const CostumeData& costume : tables.costumeData)
        EXPECT_TRUE((costume.type == "pet" ? pet : hero)->skins.contains(costume.s_skin)) << costume.code;
    for (const ArtifactInfo& artifact : tables.artifactInfoData2)
        EXPECT_TRUE(HasSprite({"AtlasIcon", artifact.imagePath})) << artifact.index;

    for (const auto* monsters : {&tables.monsterInfoData.Rows(), &tables.dailyDungeonMonsterInfoData.Rows()}) {
        for (const MonsterInfo& monster : *monsters) {
            const auto skeleton = Load<SkeletonData>(monster.addressablePath);
            // A skeleton that can't be loaded counts as a failure here and is not dereferenced.
            EXPECT_TRUE(skeleton && skeleton->skins.contains(monster.skinName)) << monster.name;
            for (const char* atlas : {"AtlasMonsterBook", "AtlasThumnail2"})
                EXPECT_TRUE(HasSprite({atlas, monster.thumbnail})) << monster.name;
        }
    }

    for (const MapInfo* map : tables.mapInfoData.Where(&MapInfo::type, "stage"))
        EXPECT_TRUE(Service<Assets>().Has<Template>(map->addressablePath)) << map->addressablePath;
}

TEST(TableContent, APlacesMonstersLieOnPagesThatNoOtherPlaceUses)
{
    TestWorld world;
    const Tables& tables = RealTables();

    // Remembers the map on which a page was first met. emplace leaves an existing entry alone: if
    // a page was met on map 3 and turns up again on map 4, it returns the 3 and the comparison
    // fails. Stages with the same map may share pages.
    std::map<std::string, int> placeOfPage;
    for (const StageInfo& stage : tables.stageInfoData) {
        auto monsters = tables.monsterInfoData.GetMonsterInfo(stage.monsterCode);
        // The boss appears at the same place as the stage's monsters, so his pages count as well.
        monsters.push_back(tables.monsterInfoData.GetMonsterInfo(stage.bossCode));
        for (const MonsterInfo* monster : monsters)
            for (const auto& [slot, looks] :
                 Load<SkeletonData>(monster->addressablePath)->skins.at(monster->skinName).slots)
                for (const auto& [look, sprite] : looks)
                    ASSERT_EQ(placeOfPage.emplace(sprite->page, stage.mapCode).first->second, stage.mapCode)
                        << sprite->name;
    }
}

} // namespace
