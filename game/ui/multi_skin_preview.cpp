/*
 * Works out which skins a figure wears and puts them on its skeleton. For each part a tried
 * costume comes first, then the worn costume, then the skin of the worn item, then the part's
 * default. The player's own look goes through `Compose`, a room member's arrives as a `WornLook`,
 * and both end in `Apply`. The player's choice is also written to the skin records, unless it is
 * tried on or belongs to the story scene.
 */
#include "game/ui/multi_skin_preview.h"

#include "engine/scene/template.h"
#include "engine/skeleton/skeleton.h"
#include "game/core/event_bus.h"
#include "game/core/game_manager.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

// Ties a part's type name to its item list, its field in `WornLook` and its fallback skins, so
// that the functions below can treat all parts in one loop.
struct FigurePart {
    std::string_view type; ///< Of its costumes and of its record.
    OwnedList<GameData::Gear> PlayerData::* items;
    std::string WornLook::* told;
    std::string_view defaultSkin;
    std::string_view storySkin;
};

constexpr FigurePart FigureParts[] = {
    {"armor", &PlayerData::armorList, &WornLook::armor, "body/class0", "body/class20"},
    {"hat", &PlayerData::hatList, &WornLook::head, "head/class0", "head/class20"},
    {"weapon", &PlayerData::weaponList, &WornLook::sword, "sword/class0", "sword/class20"},
};

constexpr std::string_view PetType = "pet";

/// Of the costume that is tried on, or else worn. One that the catalogue lacks counts as not worn.
std::optional<std::string> CostumeSkin(std::string_view type, const std::vector<GameData::Costume>* tried = nullptr)
{
    // A tried costume is found first and then never replaced; if two share a type, the later one
    // counts. Among the player's costumes the first match with `own` set is taken.
    const GameData::Costume* costume = nullptr;
    if (tried)
        for (const GameData::Costume& one : *tried)
            if (one.type == type)
                costume = &one;
    for (const GameData::Costume& owned : DataManager::Instance()->costumeList)
        if (!costume && owned.own && owned.type == type)
            costume = &owned;
    if (!costume)
        return std::nullopt;

    if (const TableData::CostumeData* row = TableManager::Instance()->costumeData.GetCostumeDataInfo(costume->code))
        return row->s_skin;
    LogError("the costume {} is not in the catalogue", costume->code);
    return std::nullopt;
}

std::string WornItemCode(const FigurePart& part)
{
    // Takes the first item with `own` set; if there is none, the code is empty.
    for (const GameData::Gear& item : DataManager::Instance()->*part.items)
        if (item.own)
            return item.code;
    return "";
}

std::string ItemSkin(const FigurePart& part, std::string_view code)
{
    // The prologue's gear is lent to a newcomer, who already wears some of his own.
    if (GameManager::Instance()->IsStoryScene())
        return std::string(part.storySkin);
    const TableData::EquipInfo* row = TableManager::Instance()->equipInfoData.GetEquipInfo(code);
    return row ? row->skin : std::string(part.defaultSkin);
}

// Updates the part's record in place and adds one only if it is missing, so repeated dressing
// doesn't pile up records.
void SetSkinData(std::string_view part, const std::string& skinName)
{
    constexpr bool IsCostume = false; // Also for a costume's skin, so that each part has one record.
    OwnedList<GameData::UserSkin>& records = DataManager::Instance()->skinList;
    if (GameData::UserSkin* record = records.Find(IsCostume, part))
        record->skinName = skinName;
    else
        records.Add({IsCostume, std::string(part), skinName});
}

} // namespace

WornLook WornLook::OfLocalPlayer()
{
    WornLook look;
    // Each field gets a skin's name if a costume is worn, otherwise an item's code. The receiver
    // tells them apart in `SetCustomCombinedSkin` and looks up the code's skin itself.
    for (const FigurePart& part : FigureParts)
        look.*part.told = CostumeSkin(part.type).value_or(WornItemCode(part));
    if (GameUtil::IsTrue(DataManager::Instance()->account.petOpen))
        look.pet = CostumeSkin(PetType).value_or("NormalPet");
    return look;
}

COMPONENT(MultiSkinPreview);

void MultiSkinPreview::OnStarted()
{
    Subscribe(*this, PlayerSkin::Costume, [this] { SetWearView(); });
    Subscribe(*this, Register::CostumeRefresh, [this] { SetWearView(); });
    SetWearView();
    isInit = true;
}

void MultiSkinPreview::SetWearView()
{
    // Leaves before the event as well, so another member's figure doesn't announce a change of the
    // player's wear.
    if (isRemote)
        return;
    SetCustomCombinedSkin();
    onWearChanged();
}

void MultiSkinPreview::SetCustomCombinedSkin()
{
    Compose(nullptr);
}

void MultiSkinPreview::SetCustomCombinedSkinPreview(const std::vector<GameData::Costume>& tried)
{
    Compose(&tried);
}

void MultiSkinPreview::SetCustomCombinedSkin(const WornLook& look)
{
    if (isPet)
        return Apply({look.pet});

    std::vector<std::string> skins;
    for (const FigurePart& part : FigureParts) {
        const std::string& told = look.*part.told;
        // A name such as "body/class0" is worn as it is if the skeleton has it. Anything else is
        // looked up as an item's code, so a skin name that this skeleton lacks ends at the part's
        // default, or at the story skin in a story scene.
        const bool isSkinName = told.find("costume") != told.npos || told.find("class") != told.npos;
        skins.push_back(isSkinName && Owner().GetOrAdd<Skeleton>().HasSkin(told) ? told : ItemSkin(part, told));
    }
    Apply(std::move(skins));
}

// Null means that nothing is tried on, and only then may the records change. A pet has a single
// skin and returns before the records are touched.
void MultiSkinPreview::Compose(const std::vector<GameData::Costume>* tried)
{
    if (isPet)
        return Apply({CostumeSkin(PetType, tried).value_or("default")});

    std::vector<std::string> skins;
    for (const FigurePart& part : FigureParts) {
        skins.push_back(CostumeSkin(part.type, tried).value_or(ItemSkin(part, WornItemCode(part))));
        // The story scene is left out because its skins are lent, and would overwrite the record
        // of what the player really wears.
        if (!tried && !GameManager::Instance()->IsStoryScene())
            SetSkinData(part.type, skins.back());
    }
    Apply(std::move(skins));
}

void MultiSkinPreview::Apply(std::vector<std::string> skins)
{
    Skeleton& skeleton = Owner().GetOrAdd<Skeleton>();
    // Names that this skeleton lacks are dropped, so the other parts are still dressed.
    std::erase_if(skins, [&](const std::string& name) { return !skeleton.HasSkin(name); });
    skeleton.SetSkins(std::move(skins));
}

} // namespace game
