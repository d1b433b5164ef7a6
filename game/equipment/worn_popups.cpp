/*
 * Serves two popups of the same behaviour. A press on an info button takes the kind at the same
 * position, looks for the worn item in the player's list of that kind, and opens the panel with
 * the item or with a text that there is none.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/data/data_manager.h"
#include "game/data/gear_kinds.h"
#include "game/ui/item_card.h"
#include "game/ui/multi_skin_preview.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

/// Tells what the hero wears, and dresses its figure of him in that anew.
class WornPopup : public UIPop {
public:
    // It runs parallel to the info buttons: the third button reads the third mark. With fewer
    // marks than buttons, at() throws when a surplus button is pressed.
    std::vector<std::string> kinds; ///< A `GearKind::mark` for each of its buttons.
    FIELDS(Base<UIPop>(this), kinds)
    VIEWS(figure, info, infoView, item, itemName, infoEnd, wear, close)

private:
    void OnCreated() override
    {
        for (size_t what = 0; what < info.size(); ++what)
            info[what]->onClick.Listen(*this, [this, what] { InfoButton(kinds.at(what)); });
        infoEnd->onClick.Listen(*this, [this] { infoView.SetActive(false); });
        wear->onClick.Listen(*this, [this] { figure->SetWearView(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void InfoButton(std::string_view kind)
    {
        // The mark has to name a known kind, as the result of Of is dereferenced at once.
        const OwnedList<GameData::Gear>& gear = DataManager::Instance()->*GearKind::Of(kind)->list;
        const auto worn = std::ranges::find(gear, true, &GameData::Gear::own);
        // With nothing worn there is no record to show, so the card is hidden and only the text
        // remains.
        item.SetActive(worn != gear.end());
        itemName->SetText(worn == gear.end() ? Tr("장착한 장비가 없습니다.") : GoodsName("equip", worn->code));
        if (worn != gear.end())
            item->Show(*worn);
        infoView.SetActive(true);
    }

    View<MultiSkinPreview> figure;
    std::vector<View<Button>> info;
    View<> infoView;
    View<ItemCard> item;
    View<Label> itemName;
    View<Button> infoEnd, wear, close;
};

class WearPop : public WornPopup {};
class SwordPop : public WornPopup {};

} // namespace

COMPONENT(WearPop);
COMPONENT(SwordPop);

} // namespace game
