#include "game/ui/multi_skin_preview.h"

#include "engine/scene/template.h"
#include "engine/skeleton/skeleton.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

struct FigurePart {
    std::string_view costumeType;
    OwnedList<GameData::Gear> PlayerData::* items;
    std::string_view defaultSkin;
};

constexpr FigurePart FigureParts[] = {
    {"armor", &PlayerData::armorList, "body/class0"},
    {"hat", &PlayerData::hatList, "head/class0"},
    {"weapon", &PlayerData::weaponList, "sword/class0"},
};

/// A costume covers the item.
std::string WornSkin(const PlayerData& player, const Tables& tables, const FigurePart& part)
{
    for (const GameData::Costume& costume : player.costumeList)
        if (costume.own && costume.type == part.costumeType)
            if (const TableData::CostumeData* row = tables.costumeData.GetCostumeDataInfo(costume.code))
                return row->s_skin;
    for (const GameData::Gear& item : player.*part.items)
        if (item.own)
            if (const TableData::EquipInfo* row = tables.equipInfoData.GetEquipInfo(item.code))
                return row->skin;
    return std::string(part.defaultSkin);
}

} // namespace

COMPONENT(MultiSkinPreview);

void MultiSkinPreview::OnStarted()
{
    Subscribe(*this, PlayerSkin::Costume, [this] { SetWearView(); });
    Subscribe(*this, Register::CostumeRefresh, [this] { SetWearView(); });
    SetWearView();
}

void MultiSkinPreview::SetWearView()
{
    std::vector<std::string> skins;
    for (const FigurePart& part : FigureParts)
        skins.push_back(WornSkin(*DataManager::Instance(), *TableManager::Instance(), part));
    Owner().GetOrAdd<Skeleton>().SetSkins(std::move(skins));
}

} // namespace game
