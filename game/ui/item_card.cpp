/*
 * Draws goods in slots: gear the player may own, rewards, and materials with their cost.
 * GoodsFace::ShowGoods sets what they share, namely frame, picture and stars, and each Show adds
 * its own texts and gauges on top. Frame and stars are derived from the goods' type and code, for
 * gear from the code itself and for artifact pieces from their table row. Because slots are reused
 * for other goods, each Show also writes or hides what does not apply.
 */
#include "game/ui/item_card.h"

#include "engine/scene/template.h"
#include "game/core/amount_text.h"
#include "game/core/constants.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/goods_names.h"
#include "game/data/items.h"
#include "game/data/materials.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/goods_icons.h"

namespace game {
namespace {

constexpr int EmptyFrame = 0;
constexpr int PlainFrame = 1;
/// By the piece's grade, from 1.
constexpr std::array ArtifactPieceFrames{1, 4, 5};

bool IsOrora(std::string_view code)
{
    return code.starts_with("o_");
}

bool IsRing(std::string_view code)
{
    return code.starts_with("r_");
}

/// There is one ring a grade.
int GradeOfItem(std::string_view code)
{
    const int number = GameUtil::GetItemNumber(code);
    // A ring's number is its grade already; other gear has it worked out from the number.
    return IsRing(code) ? number : GameUtil::GetItemGrade(number);
}

int StarsOfItem(std::string_view code)
{
    // Ororas and rings have no stars, so their numbers must not reach the star count.
    const bool hasStars = !IsOrora(code) && !IsRing(code);
    return hasStars ? GameUtil::GetItemStarCount(GameUtil::GetItemNumber(code), GradeOfItem(code)) : 0;
}

/// An artifact's piece has as many as its grade.
int StarsOfGoods(const Tables& tables, std::string_view type, std::string_view code)
{
    if (type == "equip")
        return StarsOfItem(code);
    const auto* piece = type == "artifact" ? tables.artifactPieceInfoData2.GetArtifactDataInfo(code) : nullptr;
    return piece ? piece->artifactGrade : 0;
}

SpriteName Frame(int number, bool isOrora = false)
{
    // Frame 3 is "Slot_Frame3", or "p_Slot_Frame3" for an orora.
    return {"AtlasUI", fmt::format("{}Slot_Frame{}", isOrora ? "p_" : "", number)};
}

SpriteName FrameOfGoods(const Tables& tables, std::string_view type, std::string_view code)
{
    if (type == "equip")
        return Frame(GradeOfItem(code), IsOrora(code));
    if (type != "artifact")
        return Frame(PlainFrame);

    const TableData::ArtifactPieceInfo* piece = tables.artifactPieceInfoData2.GetArtifactDataInfo(code);
    // Grades count from 1 and the array from 0, so grade 2 takes the second entry, frame 4. An
    // unknown piece or a grade outside the array gets the empty frame instead of reading past its
    // end.
    const bool hasGrade = piece && piece->artifactGrade >= 1 && piece->artifactGrade <= std::ssize(ArtifactPieceFrames);
    return Frame(hasGrade ? ArtifactPieceFrames[piece->artifactGrade - 1] : EmptyFrame);
}

/// For the next synthesis, or an orora's next level.
double CopiesNeeded(const GameData::Gear& gear)
{
    if (!IsOrora(gear.code))
        return CopiesOfASynthesis;
    // At the highest level there is no next one, so the level is capped and the last row goes on
    // being used.
    const TableData::OroraInfo* row =
        TableManager::Instance()->ororaInfoData.GetOrora(gear.code, std::min(gear.level, IntDefine::MaxOroraLevel));
    // Without a row 1 is returned, as ShowCopies divides by the result.
    return row ? row->materialCount : 1;
}

/// Where "8888b8888a/300a" is too long for a slot, "8888b/300a" says enough. Its tooltip has the whole.
std::string WithoutSmallChange(const std::string& count)
{
    constexpr size_t MostLetters = 11;
    // In "8888b8888a/300a", 15 letters long, the unit is at 4 and the slash at 10, which leaves
    // "8888b" and "/300a". If the held amount has no unit, the first other letter is the slash
    // itself and the count stays whole. The count must contain a slash.
    const size_t unit = count.find_first_not_of("0123456789,");
    const size_t slash = count.find('/');
    return count.size() > MostLetters && unit < slash ? count.substr(0, unit + 1) + count.substr(slash) : count;
}

} // namespace

COMPONENT(ItemCard);
COMPONENT(RewardSlot);
COMPONENT(MaterialSlot);

void GoodsFace::ShowGoods(std::string_view goodsType, std::string_view goodsCode)
{
    const Tables& tables = *TableManager::Instance();
    back->SetSprite(FrameOfGoods(tables, goodsType, goodsCode));

    // Lists recycle their rows, so goods without a picture must not keep the one before.
    const SpriteName icon = GoodsIcon(tables, goodsType, goodsCode);
    picture->SetSprite(icon.name.empty() ? nullptr : FindSprite(icon));

    const int stars = StarsOfGoods(tables, goodsType, goodsCode);
    // Runs over all star images and not just the earned ones, so those of the goods before are
    // hidden.
    for (int i = 0; i < std::ssize(star); ++i)
        star[i].SetActive(i < stars);
}

void ItemCard::Show(const GameData::Gear& gear)
{
    ShowGoods("equip", gear.code);
    // Gear not in use is reduced to its code, so that nothing else from its record reaches the
    // card.
    const GameData::Gear shown = gear.use ? gear : GameData::Gear{gear.code};
    ShowLevel(shown);
    ShowCopies(shown);
    picture->shade.tint = shown.own ? disableColor : enableColor;
    worn.SetActive(shown.own);
    selection.SetActive(shown.selected);
    locked.SetActive(!shown.use);
    grade->SetText(shown.use ? Tr(GameUtil::GetItemGradeName(GradeOfItem(gear.code))) : Text());

    // Must come last: it overrides the frame, stars and count that ShowGoods and ShowCopies have
    // just set.
    if (!shown.use) {
        back->SetSprite(Frame(EmptyFrame));
        countTxt->SetText(Tr("미보유"));
        for (const View<Image>& each : star)
            each.SetActive(false);
    }
}

void ItemCard::ShowLevel(const GameData::Gear& gear)
{
    // Levels above MaxEquipLevel count as awakening. If that were 100, level 103 would be
    // awakening level 3 and would lose its "+103". Ororas never awaken, however high their level.
    const int levelsAwake = std::min(gear.level - IntDefine::MaxEquipLevel, IntDefine::MaxEquipWakenLevel);
    const bool isAwakened = levelsAwake > 0 && !IsOrora(gear.code);
    level->SetText(gear.level > 0 && !isAwakened ? Raw(fmt::format("+{}", gear.level)) : Text());
    awakened.SetActive(isAwakened);
    awakenLevel->SetText(Raw(std::to_string(levelsAwake)));
    for (const View<Image>& each : star)
        each->SetSprite({"AtlasUI", isAwakened ? "grade_star_awakened" : "grade_star"});
}

void ItemCard::ShowCopies(const GameData::Gear& gear)
{
    const double needed = CopiesNeeded(gear);
    copies->SetValue(gear.count / needed);
    ready->SetValue(gear.count / needed);
    ready.SetActive(gear.count >= needed);
    // The needed number is a double; "g" prints a whole one without decimals, as in "3/5".
    countTxt->SetText(Raw(fmt::format("{}/{:g}", gear.count, needed)));
}

void RewardSlot::Show(const GameData::GoodsItem& line)
{
    const std::optional<double> count = ParseNumber<double>(line.count);
    // A count that is no number leaves the text empty rather than showing 0.
    Show(line.type, line.code, count ? Raw(GameUtil::GetCommaFormat(*count)) : Text());
}

void RewardSlot::Show(std::string_view goodsType, std::string_view goodsCode, Text count)
{
    ShowGoods(goodsType, goodsCode);
    countTxt->SetText(std::move(count));
}

void MaterialSlot::Show(const Material& material, SlotToolTip::Direction tipSide)
{
    const Currency* currency = material.IsMoney() ? Currency::Priced(material.code) : nullptr;
    // Money is named by its code in prices, while frames, icons and names go by the code in
    // rewards. Other materials keep their type.
    const std::string_view goodsType = currency ? currency->code : material.type;
    const double held = material.Held(*DataManager::Instance());
    const std::string count = currency
                                  ? GameUtil::GetCommaFormat(held) + "/" + GameUtil::GetCommaFormat(material.needed)
                                  : fmt::format("{:.0f}/{}", held, material.needed);
    ShowGoods(goodsType, material.code);
    gauge->SetValue(held / material.needed);
    countTxt->SetText(Raw(WithoutSmallChange(count)));

    // Anything that is not gear has no row here, and the tooltip falls back to the general words
    // for type and grade.
    const TableData::EquipInfo* item = TableManager::Instance()->equipInfoData.GetEquipInfo(material.code);
    Owner().GetOrAdd<SlotBase>().SetData({.name = GoodsName(goodsType, material.code).ToString(),
                                          .type = (item ? Tr(item->type) : Tr("재화")).ToString(),
                                          .grade = (item ? Tr(item->grade) : Tr("일반")).ToString(),
                                          .count = count},
                                         tipSide);
}

void ShowMaterials(std::span<const View<MaterialSlot>> slots, const Materials& materials,
                   SlotToolTip::Direction tipSide)
{
    for (size_t i = 0; i < slots.size(); ++i) {
        // Slots and lines match by position: a line that is no cost leaves its slot hidden and the
        // later ones do not move up. Slots beyond the last line are hidden as well.
        const bool isUsed = i < materials.lines.size() && materials.lines[i].IsCost();
        slots[i].SetActive(isUsed);
        if (isUsed)
            slots[i]->Show(materials.lines[i], tipSide);
    }
}

Text GoodsName(std::string_view goodsType, std::string_view goodsCode)
{
    return Tr(GameUtil::GetGoodsName(*TableManager::Instance(), goodsType, goodsCode));
}

} // namespace game
