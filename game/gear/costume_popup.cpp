/*
 * Shows the wardrobe by type of costume, where one is tried on, bought, worn or taken off. A
 * clicked cell publishes its record, and the popup focuses on it: the list marks it, a figure
 * tries it on, and the details offer the one button that fits its state. In the records `own`
 * means that the costume is worn and `use` that the player holds it, which the whole popup relies
 * on. Trying on changes only the figure, and closing the popup puts back what is worn.
 */
#include "engine/widget/list_view.h"
#include "game/core/plain_text.h"
#include "game/data/quest_manager.h"
#include "game/data/record_channels.h"
#include "game/gear/costume_rules.h"
#include "game/gear/screen_kit.h"
#include "game/hud/growth_popup.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/ask.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/multi_skin_preview.h"
#include "game/ui/refusal.h"

namespace game {
namespace {

using namespace ScreenKit;
using GameData::Costume;
using TableData::CostumeData;

constexpr std::string_view ChooseOne = "코스튬을 선택해주세요.";

constexpr Color HeldColor = Color::Rgb(0x7ad36b);
constexpr Color NotHeldColor = Color::Rgb(0xa5a5a5);

// Null if the tables do not know the code. `ShowTab` keeps such costumes out of the list, so the
// cells can rely on a row.
const CostumeData* RowOf(const Costume& costume)
{
    return Catalogue().costumeData.GetCostumeDataInfo(costume.code);
}

// Neither worn nor held, and on sale. The cells and the details both ask here, so they agree on
// when a price is shown.
bool IsOffered(const Costume& costume, const CostumeData& row)
{
    return !costume.own && !costume.use && Costumes::IsForSale(row);
}

Text PriceText(const CostumeData& row)
{
    return Raw(GameUtil::GetSeparatedDigits(row.price));
}

/// One cell of the wardrobe. It bears its costume's code as its name.
class CostumeItem : public Component {
public:
    void SetItemData(std::shared_ptr<Costume> record, const CostumeData& row)
    {
        costume = std::move(record);
        Owner().name = row.code;
        costumeImg->SetSprite({"AtlasThumnail", row.s_imagePath});
        nameTxt->SetText(Tr(row.name));
        choiceObj.SetActive(costume->selected);
        limitedTagObj.SetActive(row.is_limited);
        ownObj.SetActive(costume->own);
        costPriceTxt.SetActive(IsOffered(*costume, row));
        costPriceTxt->SetText(PriceText(row));
        // A worn costume shows neither text, one on offer shows its price, and the rest are told
        // to be held or not held.
        noUseTxt.SetActive(!costume->own && !IsOffered(*costume, row));
        noUseTxt->SetText(costume->use ? Colored(Tr("보유중"), HeldColor) : Colored(Tr("미보유"), NotHeldColor));
    }

    VIEWS(costumeImg, nameTxt, choiceObj, limitedTagObj, ownObj, costPriceTxt, noUseTxt)

private:
    void OnCreated() override
    {
        // Reads `costume` at the click, so a cell that was filled again publishes the one it shows
        // now.
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            PlaySound(Sfx::Click);
            Publish(NotifyInfo::Costume, costume);
        });
    }

    View<Image> costumeImg;
    View<Label> nameTxt;
    View<> choiceObj;
    View<> limitedTagObj;
    View<> ownObj;
    View<Label> costPriceTxt;
    View<Label> noUseTxt;
    std::shared_ptr<Costume> costume;
};

/// The wardrobe: costumes are tried on, bought, worn and taken off here.
class UIPopup_Costume : public UIPop {
public:
    void Open() override
    {
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_COSTUME_REGISTER, 1);
        EndAutoBoss();
        petSkinPreview.SetActive(HasPet());
        ShowWhatIsWorn();
        ShowTab();
        // The tab is shown at once, even if empty, and again when the costumes have arrived.
        // Opening the popup again meanwhile does not start a second load.
        if (Holdings().costumeList.empty())
            loading.StartUnlessRunning(LoadCostumes());
    }

    // Drops the choice and then dresses the figures again, since `Focus` without a costume leaves
    // them in what was tried on last.
    void Close() override
    {
        Focus(nullptr);
        ShowWhatIsWorn();
    }

    VIEWS(close, tabs, wardrobe, skinPreview, petSkinPreview, guideView, focusView, nameTxt, typeTxt, pathTxt,
          limitedTagImg, buyBtn, ownBtn, unOwnBtn, noUseBtn, prevBtn)

private:
    void OnCreated() override
    {
        close->onClick.Listen(*this, [this] { ClosePopup(); });
        // The tab's number is used as an index into `Costumes::Types`, so this order has to match
        // that array.
        tabs->Order({"HatTab", "ArmorTab", "WeaponTab", "PetTab"});
        // `admits` tells the reason itself; a second message from the tabs would only repeat it.
        tabs->refusesSilently = true;
        tabs->admits = [](int tab) {
            if (Costumes::Types.at(tab) != Costumes::PetType || HasPet())
                return true;
            Tell(Tr("펫 해금이 필요합니다."));
            return false;
        };
        tabs->onChanged.Listen(*this, [this](int) { ShowTab(); });
        Subscribe<std::shared_ptr<Costume>>(*this, NotifyInfo::Costume, [this](const auto& picked) { Focus(picked); });
        // The fight goes on, and what drops there brings its look.
        SubscribeWhileShown(*this, List::Costume, [this] { ShowDetails(); });

        // Guards the four buttons in one place: the action runs only with a costume chosen,
        // otherwise a toast says what is missing. `SetWorn` and `Buy` therefore dereference the
        // choice without a check.
        const auto onClick = [this](Button& button, std::function<void()> act, std::string_view withoutCostume,
                                    std::string_view sound) {
            button.OnBusyClick(*this, ButtonRestSeconds, [=, this] {
                if (currentCostume)
                    act();
                else
                    UIManager::Instance()->ShowToast(Tr(withoutCostume), sound);
            });
        };
        onClick(*ownBtn, [this] { SetWorn(true); }, ChooseOne, Sfx::Click);
        onClick(*buyBtn, [this] { buying.StartUnlessRunning(Buy(currentCostume)); }, ChooseOne, Sfx::Click);
        onClick(*unOwnBtn, [this] { SetWorn(false); }, "장착 해지할 코스튬이 존재하지 않습니다.", Sfx::Error);
        onClick(*prevBtn, [this] { Revert(); }, "되돌릴 코스튬이 존재하지 않습니다.", Sfx::Error);
    }

    static bool HasPet() { return GameUtil::IsTrue(Holdings().account.petOpen); }

    Routine LoadCostumes()
    {
        if (co_await NetworkManager::API().LoadCostume())
            ShowTab();
    }

    void ShowTab()
    {
        if (Costumes::HoldThoseOfItems(Holdings()))
            PendingSaves::Instance()->Add({.lists = {Upload::Costume}}, Owner());

        // `shownTab` still names the tab being left, so its scroll position must be stored before
        // the next line moves on.
        places.at(shownTab) = wardrobe->Offset();
        shownTab = tabs->Current();
        listed.clear();
        for (const Costume* costume : Costumes::OfType(Holdings(), Costumes::Types.at(shownTab))) {
            // A costume without a row is logged and skipped. The cells below dereference the row
            // of each listed costume and would fail on it.
            if (RowOf(*costume))
                listed.push_back(Holdings().costumeList.Share(*costume));
            else
                LogError("SetItemData Costume Null!! {}", costume->code);
        }
        wardrobe->Show<CostumeItem>(listed.size(), [this](CostumeItem& cell, int index) {
            cell.SetItemData(listed[index], *RowOf(*listed[index]));
        });
        // Scrolled only after the new list is in place, as the position belongs to this tab's
        // content.
        wardrobe->ScrollTo(places.at(shownTab));
        Focus(nullptr);
    }

    /// Its figure tries it on, and the list marks it, until another is picked. Without one a hint takes the place of
    /// the details.
    void Focus(std::shared_ptr<Costume> costume)
    {
        currentCostume = std::move(costume);
        // Without a costume neither the marks nor the figures change; only the details give way to
        // the hint.
        if (currentCostume) {
            // Compares addresses and not codes, so exactly the picked record is marked and all
            // others lose their mark.
            for (Costume& each : Holdings().costumeList)
                each.selected = &each == currentCostume.get();
            (currentCostume->type == Costumes::PetType ? petSkinPreview : skinPreview)
                ->SetCustomCombinedSkinPreview({*currentCostume});
        }
        ShowDetails();
    }

    void ShowWhatIsWorn()
    {
        for (const View<MultiSkinPreview>& figure : {skinPreview, petSkinPreview})
            if (figure->IsInit())
                figure->SetCustomCombinedSkin();
    }

    // Redraws the cells too, so a change of mark, price or ownership reaches the list and the
    // details together.
    void ShowDetails()
    {
        wardrobe->Refresh();
        const CostumeData* row = currentCostume ? RowOf(*currentCostume) : nullptr;
        guideView.SetActive(!row);
        focusView.SetActive(row != nullptr);
        if (!row)
            return;

        const Costume& costume = *currentCostume;
        nameTxt->SetText(Tr(row->name));
        typeTxt->SetText(Tr(row->gradeName));
        pathTxt->SetText(Tr(row->typeName) + Raw(" · ") + Tr(row->channelName));
        limitedTagImg.SetActive(row->is_limited);
        // Exactly one of the four buttons is active: take off if worn, put on if held, buy if on
        // offer, and otherwise the note that it cannot be used.
        unOwnBtn.SetActive(costume.own);
        ownBtn.SetActive(!costume.own && costume.use);
        noUseBtn.SetActive(!costume.own && !costume.use && !IsOffered(costume, *row));
        buyBtn.SetActive(IsOffered(costume, *row));
        buyBtn->SetText(PriceText(*row));
        // Grey only warns. The click still goes through to `Buy`, which tells that diamonds are
        // short.
        buyBtn->SetLook(Holdings().goods.diamond >= row->price ? "primaryButton" : "greyButton");
    }

    void SetWorn(bool isWorn)
    {
        if (isWorn)
            Costumes::Wear(Holdings(), *currentCostume);
        else
            currentCostume->own = false;
        PlaySound(Sfx::ItemEquip);
        // Published after the record has changed, so that listeners find the new state.
        Publish(Register::CostumeRefresh);
        PendingSaves::Instance()->Add({.lists = {Upload::Costume}}, Owner());
        ShowWhatIsWorn();
    }

    // Undoes the trying on only. The costume stays chosen, and no record changes.
    void Revert()
    {
        PlaySound(Sfx::ItemEquip);
        ShowWhatIsWorn();
    }

    // Also tells the player when diamonds are short, so it should be called only where a refusal
    // may appear.
    static bool CanAfford(const CostumeData& row)
    {
        if (Holdings().goods.diamond < row.price)
            TellRefusal("다이아가 부족합니다.");
        return Holdings().goods.diamond >= row.price;
    }

    // Takes its own share of the costume. If another is picked while the question is open, the one
    // asked about is still the one bought.
    Routine Buy(std::shared_ptr<Costume> costume)
    {
        const CostumeData* row = RowOf(*costume);
        if (!row || !CanAfford(*row))
            co_return;
        PlaySound(Sfx::ItemEquip);
        const SystemMessage question{.text = Tr("상품을 구매하시겠습니까?"),
                                     .type = SystemMessageType::OKCANCEL,
                                     .okText = Tr("예"),
                                     .cancelText = Tr("아니오")};
        // Diamonds are counted again after the answer, because they may have been spent while the
        // question stood open. The purchase comes last, so a refusal at any earlier step costs
        // nothing.
        if (!co_await Ask(question, true) || !CanAfford(*row) || !Costumes::Buy(Holdings(), *row))
            co_return;
        PendingSaves::Instance()->Send({.lists = {Upload::Costume}, .money = true});
    }

    View<Button> close;
    View<GatedTabs> tabs;
    View<ListView> wardrobe;
    View<MultiSkinPreview> skinPreview;
    View<MultiSkinPreview> petSkinPreview;
    View<> guideView;
    View<> focusView;
    View<Label> nameTxt;
    View<Label> typeTxt;
    View<Label> pathTxt;
    View<> limitedTagImg;
    View<Button> buyBtn;
    View<Button> ownBtn;
    View<Button> unOwnBtn;
    View<> noUseBtn;
    View<Button> prevBtn;

    // The tab whose content is on screen. It lags behind `tabs` until `ShowTab` has stored the old
    // scroll position.
    int shownTab = 0;
    std::array<Vec2, Costumes::Types.size()> places; ///< How far each tab was scrolled.
    // The cells look up their costume here by index whenever they are filled, so it must stay in
    // step with the list's length.
    std::vector<std::shared_ptr<Costume>> listed;
    std::shared_ptr<Costume> currentCostume;
    RoutineGroup loading{this};
    RoutineGroup buying{this};
};

} // namespace

COMPONENT(CostumeItem);
COMPONENT(UIPopup_Costume);

} // namespace game
