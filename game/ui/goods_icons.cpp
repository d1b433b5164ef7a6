/*
 * Finds the sprite for a reward and puts it into an image. Gear, costumes and artifact pieces are
 * looked up in the tables by their code, while any other type is looked up in CurrencyIcons by the
 * type alone. Whatever is unknown yields an empty name, which LoadImage takes as a sign to leave
 * the image alone.
 */
#include "game/ui/goods_icons.h"

#include "engine/widget/image.h"
#include "game/core/constants.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

// Keyed by the type a reward carries. Several types may share a picture, as the two honor coins
// do.
const std::map<std::string_view, std::string_view> CurrencyIcons = {
    {"gold", "icon_coin"},
    {"dia", "gem"},
    {"magic_stone", "Group 1"},
    {"moon_stone", "Group 2"},
    {"soul_stone", "Group 4"},
    {"link_coin", "ico_post_link"},
    {"awaken_coin", "ico_post_awaken"},
    {"artifact_coin", "ico_post_artifact_coin"},
    {"artifact2_coin", "ico_post_artifact2_coin"},
    {"artifact3_coin", "ico_post_artifact3_coin"},
    {"buff_coin", "ico_post_buff"},
    {"raid_coin", "ico_post_raid"},
    {"event_coin", "ico_post_event"},
    {"event2_coin", "ico_post_event2"},
    {"honor_coin", "ico_post_honor"},
    {"honor2_coin", "ico_post_honor"},
    {"chip_coin", "ico_post_chip_coin"},
    {"roul_key", "Goods_RouletteKey"},
    {"dun_key", "Goods_Key"},
    {"mileage", "Goods_Mileage"},
    {"skill", "ico_post_skill"},
    {"season_pass", "pass_ticket"},
    {"event_pass", "event_ticket"},
};

SpriteName PieceIcon(const TableData::ArtifactPieceInfo& piece)
{
    if (piece.category == "basic")
        return {"AtlasIcon", fmt::format("artifact_pice_{}", piece.index)};
    // Pieces outside "basic" are numbered on after the basic ones, while their sprites count
    // afresh. If there were 20 basic ones, index 23 would lead to "raid_artifact_pice_3".
    return {"AtlasIcon", fmt::format("raid_artifact_pice_{}", piece.index - IntDefine::MaxArtifactBasicCount)};
}

} // namespace

SpriteName GoodsIcon(const Tables& tables, std::string_view goodsType, std::string_view goodsCode)
{
    if (goodsType == "equip") {
        const TableData::EquipInfo* item = tables.equipInfoData.GetEquipInfo(goodsCode);
        // A code the table does not know gives the empty name, as for costumes and pieces below.
        return item ? SpriteName{"AtlasThumnail", item->imagePath} : SpriteName{};
    }
    if (goodsType == "costume") {
        const TableData::CostumeData* costume = tables.costumeData.GetCostumeDataInfo(goodsCode);
        return costume ? SpriteName{"AtlasThumnail", costume->s_imagePath} : SpriteName{};
    }
    if (goodsType == "artifact") {
        const TableData::ArtifactPieceInfo* piece = tables.artifactPieceInfoData2.GetArtifactDataInfo(goodsCode);
        return piece ? PieceIcon(*piece) : SpriteName{};
    }
    const auto icon = CurrencyIcons.find(goodsType);
    return icon == CurrencyIcons.end() ? SpriteName{} : SpriteName{"AtlasUI", std::string(icon->second)};
}

void LoadImage(Image& target, const SpriteName& sprite)
{
    if (sprite.name.empty())
        return;
    target.SetSprite(sprite);
    // Shown only after the sprite is in, so an image hidden by its layout does not appear with an
    // old picture.
    target.Owner().SetActive(true);
}

void LoadGoodsImg(Image& target, std::string_view goodsType, std::string_view goodsCode)
{
    LoadImage(target, GoodsIcon(*TableManager::Instance(), goodsType, goodsCode));
}

} // namespace game
