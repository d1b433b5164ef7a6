/*
 * Checks that goods of every kind listed in the real tables lead to a sprite that exists, and that
 * loading an icon changes an image only if there is one to show. A new table row without its
 * picture therefore fails here.
 */
#include "game/ui/goods_icons.h"

#include "engine/widget/image.h"
#include "game/data/currencies.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

using GoodsIconsTest = WorldTest;

TEST_F(GoodsIconsTest, EverythingThatCanBeWonOrPaidHasOne)
{
    const Tables& tables = RealTables();
    std::vector<std::pair<std::string_view, std::string_view>> goods{{"season_pass", ""}, {"event_pass", ""}};
    // The null past the last money type ends the loop, so a gap in the numbering would hide the
    // types behind it.
    for (int type = 0; const Currency* currency = Currency::Of(static_cast<MoneyType>(type)); ++type)
        goods.emplace_back(currency->code, "");
    for (const auto& item : tables.equipInfoData.Rows())
        goods.emplace_back("equip", item.code);
    for (const auto& costume : tables.costumeData.Rows())
        goods.emplace_back("costume", costume.code);
    for (const auto& piece : tables.artifactPieceInfoData2.Rows())
        goods.emplace_back("artifact", piece.artifactCode);

    for (const auto& [type, code] : goods)
        EXPECT_TRUE(HasSprite(GoodsIcon(tables, type, code))) << type << ' ' << code;
}

TEST_F(GoodsIconsTest, AnImageIsShownWithItsIconAndLeftAloneWithoutOne)
{
    UseRealTables();
    Image& image = *Make(R"({"active": false, "Image": {}})").Get<Image>();
    LoadGoodsImg(image, "artifact", "piece20_1");
    EXPECT_TRUE(image.IsActive());

    // None of these four has an icon, so the sprite loaded for piece20_1 must still be there at
    // the end.
    LoadGoodsImg(image, "diamond");
    for (const std::string_view type : {"equip", "costume", "artifact"})
        LoadGoodsImg(image, type, "unknown");
    EXPECT_EQ(image.State(), "raid_artifact_pice_4");
}

} // namespace
