/*
 * Shows the artifacts of one category in a list, with the chosen one beside it to be enhanced or
 * dismantled; the basic category also gets a line for opening bundles. A click on an artifact's
 * line publishes its record, and the page takes it up if the category is its own, marks it as
 * selected and redraws list and details. Lines and page share the player's own records, so a
 * changed level or mark shows at the next redraw. The rules for cost and chance lie in
 * `Artifacts`; the page calls them, hands what has changed to `PendingSaves` and shows the
 * outcome.
 */
#include "engine/draw/particles.h"
#include "engine/widget/clips.h"
#include "engine/widget/hold.h"
#include "engine/widget/list_view.h"
#include "game/data/quest_manager.h"
#include "game/data/record_channels.h"
#include "game/gear/artifact_popups.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/screen_kit.h"
#include "game/server/pending_saves.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"

namespace game {
namespace {

using namespace ScreenKit;
using GameData::Artifact;
using TableData::ArtifactInfo;

constexpr Color SuccessColor = Color::Rgb(0xffe600);
constexpr Color FailureColor = Color::Rgb(0xff4d5e);

// Asked at each press and not once when the page opens, so a lock that comes in between still
// stops opening, dismantling and enhancing.
bool IsShutByServer()
{
    return GameUtil::IsMenuLock(MenuLock::ARTIFACT_LOCK, true);
}

// The bonus grows evenly with the level: a row worth 0.5 a level gives 1.5 at level 3. The pattern
// receives the description as {0} and the number as {1}.
Text BonusText(std::string_view pattern, const ArtifactInfo& row, int level)
{
    return Tr(pattern, Tr(row.desc), FormatValue(row.value * level, "0.####"));
}

/// Shows the artifact's pieces of a grade; its powder takes the place of the first grade. False if there is no such.
bool ShowMaterial(RewardSlot& slot, const Artifact& artifact, const ArtifactInfo& row, int grade)
{
    // The slot is filled whatever the grade, but only grade 1 reports true. The callers hide the
    // other two by that result, so powder appears once.
    if (Artifacts::GrowsOnPowder(row)) {
        const Currency& powder = Artifacts::PowderOf(row.category);
        slot.Show(powder.code, "", Raw(GameUtil::GetCommaFormat(powder.Held(Holdings().goods))));
        return grade == 1;
    }
    // Without such a piece the slot keeps its old content, so the caller has to hide it when this
    // returns false.
    const Artifacts::Piece* piece = Artifacts::FindPiece(Catalogue(), artifact, grade);
    if (piece)
        slot.Show("artifact", piece->artifactCode, TimesText(Artifacts::PiecesOf(artifact, grade)));
    return piece != nullptr;
}

/// What a row of the list and the page both show of an artifact.
class ArtifactFace : public Component {
public:
    VIEWS(artifactImg, titleTxt, levelTxt)

protected:
    void ShowFace(const Artifact& artifact, const ArtifactInfo& row)
    {
        artifactImg->SetSprite({"AtlasIcon", row.imagePath});
        titleTxt->SetText(Tr(row.artifactName));
        levelTxt->SetText(LevelText(artifact.level));
    }

private:
    View<Image> artifactImg;
    View<Label> titleTxt;
    View<Label> levelTxt;
};

/// The first row of the basic list, where bundles are opened.
class ArtifactBundles : public Component {
public:
    void Show()
    {
        const int64_t held = Holdings().goods.artifactCoin;
        artifactBagCountTxt->SetText(Raw("x" + GameUtil::GetUnitFormat(held)));
        // Grey is only a look. The button still takes the click, and `OpenArtifactGacha` then
        // tells that there are too few bundles.
        for (size_t i = 0; i < open.size(); ++i)
            open[i]->SetLook(held >= counts[i] ? "buyButton" : "greyButton");
    }

    std::vector<int> counts{1, IntDefine::GachaCountNormal, IntDefine::GachaCountAdvanced,
                            IntDefine::GachaCountMaxAdvanced}; ///< What each button opens.
    std::vector<Text> helpLines;
    FIELDS(counts, helpLines)
    VIEWS(artifactBagCountTxt, open, help)

private:
    void OnCreated() override
    {
        // Buttons and counts are paired by position. A fifth button beside four counts is dropped
        // here, since `counts[i]` would otherwise run past the end.
        open.resize(std::min(open.size(), counts.size()));
        for (size_t i = 0; i < open.size(); ++i) {
            open[i]->SetText(Tr("{0}개 열기", counts[i]));
            open[i]->onClick.Listen(*this, [this, i] {
                if (!IsShutByServer())
                    OpenArtifactGacha(counts[i]);
            });
        }
        help->onClick.Listen(
            *this, [this] { UIManager::Instance()->ShowTooltip(Tr("전리품 개방"), Lines(helpLines), {}, true); });
    }

    View<Label> artifactBagCountTxt;
    std::vector<View<Button>> open;
    View<Button> help;
};

// One artifact's line. It holds a share of the record, because the click has to hand that same
// record to the page.
class ArtifactItem : public ArtifactFace {
public:
    void SetItemData(const Artifact& artifact, const ArtifactInfo& row)
    {
        shown = Holdings().artifactList.Share(artifact);
        ShowFace(artifact, row);
        optionTxt->SetText(BonusText("{0} {1}%증가", row, artifact.level));
        // The mark is read from the record. When the page chooses another artifact, refreshing the
        // list is therefore enough to move it.
        selectLine.SetActive(artifact.selected);
        for (int grade = 1; grade <= Artifacts::Grades; ++grade)
            held[grade - 1].SetActive(ShowMaterial(*held[grade - 1], artifact, row, grade));
    }

    VIEWS(BaseViews<ArtifactFace>(this), optionTxt, selectLine, held)

private:
    void OnCreated() override
    {
        // The listener is added once but reads `shown` at the click, so a line that has been
        // filled again sends the artifact it shows now.
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            PlaySound(Sfx::Click);
            Publish(ArtifactView::Refresh, shown);
        });
    }

    View<Label> optionTxt;
    View<> selectLine;
    std::array<View<RewardSlot>, Artifacts::Grades> held;
    std::shared_ptr<Artifact> shown;
};

/// The artifacts of one category in a list, and beside it the chosen one, to be enhanced or dismantled.
class UIElement_Artifact : public ArtifactFace {
public:
    std::string category;
    FIELDS(category)
    VIEWS(BaseViews<ArtifactFace>(this), artifacts, detail, beforeOptionTxt, afterOptionTxt, piece, hintTxt, upgradeBtn,
          dismantleBtn, resultToast, resultToastText, resultEffect)

private:
    struct ArtifactPieceElement {
        View<RewardSlot> slot;
        View<> select;
        View<> typeTxt;
        VIEWS(slot, select, typeTxt)
    };

    void OnCreated() override
    {
        // Grades count from 1 and the array from 0, so grade 3 sits in `piece[2]`.
        for (int grade = 1; grade <= Artifacts::Grades; ++grade)
            piece[grade - 1].slot.Owner().GetOrAdd<Button>().onClick.Listen(*this, [=, this] { ChooseGrade(grade); });
        hold.Attach(*upgradeBtn, HoldFromPress, [this] { Upgrade(); });
        upgradeBtn->onRelease.Listen(*this, [this] { OnReleased(); });
        dismantleBtn->onClick.Listen(*this, [this] {
            if (shown && !IsShutByServer())
                ShowArtifactDismantle(*shown);
        });

        // The message may concern another category, whose artifact must not appear here. `Choose`
        // dereferences its argument, so null is turned away as well.
        Subscribe<std::shared_ptr<Artifact>>(*this, ArtifactView::Refresh, [this](const auto& artifact) {
            if (artifact && artifact->category == category)
                Choose(artifact);
        });
        SubscribeWhileShown(*this, List::Artifact, [this] { Refresh(); });
    }

    void OnActivated() override
    {
        // A toast left over from the last visit must not greet the player again.
        resultToast.SetActive(false);
        rows = Catalogue().artifactInfoData2.Where(&ArtifactInfo::category, category);
        // Closed rows and rows without a record are left out, so each remaining row has an
        // artifact to show and choose.
        std::erase_if(rows, [](const ArtifactInfo* row) { return !row->isOpen || !RecordOf(*row); });
        // The list is set up once, and empty. Its true length follows below at each activation,
        // because the rows are gathered anew each time.
        if (!artifacts->IsSetUp()) {
            artifacts->templateOf = [this](int line) { return TemplateOf(line); };
            artifacts->Show(0, [this](Object& object, int line) { FillLine(object, line); });
        }
        artifacts->SetCount(HeaderLines() + rows.size());
        // The first artifact is chosen if there is none yet or its mark is gone. `Choose`
        // refreshes by itself, so both branches end in one redraw.
        if (!rows.empty() && (!shown || !shown->selected))
            Choose(Holdings().artifactList.Share(*RecordOf(*rows.front())));
        else
            Refresh();
    }

    static Artifact* RecordOf(const ArtifactInfo& row) { return Holdings().artifactList.Find(row.index); }
    int HeaderLines() const { return category == Artifacts::Basic ? 1 : 0; }

    std::string TemplateOf(int line) const
    {
        if (line < HeaderLines())
            return "ArtifactBundles";
        if (line == 0)
            return LayoutOr("First" + artifacts->row, artifacts->row);
        const bool isPowder = Artifacts::GrowsOnPowder(*rows.at(line - HeaderLines()));
        return isPowder ? LayoutOr("Powder" + artifacts->row, artifacts->row) : artifacts->row;
    }

    void FillLine(Object& object, int line)
    {
        if (line < HeaderLines())
            return object.GetOrAdd<ArtifactBundles>().Show();
        const ArtifactInfo& row = *rows.at(line - HeaderLines());
        if (const Artifact* artifact = RecordOf(row))
            object.GetOrAdd<ArtifactItem>().SetItemData(*artifact, row);
    }

    void Choose(std::shared_ptr<Artifact> artifact)
    {
        // The old mark goes before the new one is set. Choosing the same artifact again thus still
        // leaves it marked.
        if (shown)
            shown->selected = false;
        shown = std::move(artifact);
        shown->selected = true;
        // A grade was picked for the artifact before; the new one may have no such piece or too
        // few.
        selectPiece.reset();
        Refresh();
    }

    void Refresh()
    {
        artifacts->Refresh();
        // No choice and a choice without a table row end alike: the list is redrawn and the
        // details are hidden.
        const ArtifactInfo* row = shown ? Catalogue().artifactInfoData2.Find(shown->index) : nullptr;
        detail.SetActive(row != nullptr);
        if (!row)
            return;

        const bool isTop = Artifacts::IsAtMaximum(Catalogue(), *shown);
        const bool isPowder = Artifacts::GrowsOnPowder(*row);
        ShowFace(*shown, *row);
        // Below the maximum both values are shown: at 2 a level, level 4 reads 8% and then ▲ 10%.
        // At the maximum only the second label stays, with the present 8% and no arrow.
        beforeOptionTxt.SetActive(!isTop);
        beforeOptionTxt->SetText(BonusText("{0} {1}%", *row, shown->level));
        afterOptionTxt->SetText(isTop ? BonusText("{0} {1}%", *row, shown->level)
                                      : Raw("▲ ") + BonusText("{0} {1}%", *row, shown->level + 1));

        for (int grade = 1; grade <= Artifacts::Grades; ++grade) {
            ArtifactPieceElement& element = piece[grade - 1];
            element.slot.Owner().Parent()->SetActive(ShowMaterial(*element.slot, *shown, *row, grade));
            element.select.SetActive(!isTop && selectPiece == grade);
            element.typeTxt.SetActive(!isPowder);
        }
        hintTxt->SetText(isTop ? Raw("MAX") : Hint(*row));
        upgradeBtn->SetInteractable(!isTop && selectPiece &&
                                    Artifacts::CanPay(Holdings(), Catalogue(), *shown, *selectPiece));
        // A hand that still holds the button hears from it that there is no more to gain.
        upgradeBtn.SetActive(!isTop || isPowder || upgradeBtn->IsPressed());
        // Read after the line above has decided, so exactly one of the two buttons is active. An
        // artifact that grows on powder keeps "Enhance" even at the maximum and is never offered
        // for dismantling.
        dismantleBtn.SetActive(!upgradeBtn.Owner().IsActiveSelf());
    }

    Text Hint(const ArtifactInfo& row) const
    {
        if (!selectPiece)
            return Tr("강화 재료를 선택하세요.");
        // Powder has no piece and no chance to fail, so its hint names the cost instead of a
        // success rate.
        const Artifacts::Piece* chosen = Artifacts::FindPiece(Catalogue(), *shown, *selectPiece);
        return chosen ? Tr("성공확률 {0}%", chosen->successRate) : Tr("{0}개 소모", row.cost);
    }

    void ChooseGrade(int grade)
    {
        // An artifact without a row counts as being at its maximum. Past this check the row
        // exists, and the lookup below can be dereferenced.
        if (!shown || Artifacts::IsAtMaximum(Catalogue(), *shown))
            return;
        if (!Artifacts::CanPay(Holdings(), Catalogue(), *shown, grade)) {
            // With powder there is no other choice, so "Enhance" tells what is short, too.
            if (Artifacts::GrowsOnPowder(*Catalogue().artifactInfoData2.Find(shown->index)))
                selectPiece = grade;
            return TellRefusal("전리품 강화 재료가 부족합니다.");
        }
        PlaySound(Sfx::Click);
        selectPiece = grade;
        Refresh();
    }

    // One attempt, which the hold repeats while the button stays pressed. Each attempt checks
    // everything again, since the one before may have used up the pieces or reached the last
    // level.
    void Upgrade()
    {
        if (!shown || IsShutByServer())
            return hold.Block();
        if (Artifacts::IsAtMaximum(Catalogue(), *shown))
            return StopHold("최대 레벨에 도달하였습니다.");
        if (!selectPiece)
            return StopHold("강화 재료를 선택하세요.");

        const Enhancement result =
            Artifacts::Enhance(Holdings(), Catalogue(), *shown, *selectPiece, RandUtil::Shared());
        // Nothing was spent. The choice is dropped so that the hint asks for a material again.
        if (result == Enhancement::Lacking) {
            selectPiece.reset();
            Refresh();
            return StopHold("전리품 강화 재료가 부족합니다.");
        }
        // The purse is saved too, because powder is paid from the player's goods while pieces are
        // counted in the artifact.
        PendingSaves::Instance()->Add({.lists = {Upload::Artifact}, .money = true}, Owner());
        if (Artifacts::IsAtMaximum(Catalogue(), *shown))
            PendingSaves::Instance()->Flush();
        // The maximum and a lack of material have returned above, so what is left is either raised
        // or failed.
        ShowResult(result == Enhancement::Raised);
    }

    // Blocks the hold as well as telling the reason, so that a finger resting on the button does
    // not bring the same refusal again and again.
    void StopHold(std::string_view reason)
    {
        hold.Block();
        TellRefusal(reason);
    }

    void ShowResult(bool isSuccess)
    {
        PlaySound(isSuccess ? Sfx::Get : Sfx::Error);
        resultToast.SetActive(true);
        resultToast->Play("start");
        resultToastText->SetText(isSuccess ? Colored(Tr("강화 성공"), SuccessColor)
                                           : Colored(Tr("강화 실패"), FailureColor));
        if (isSuccess)
            resultEffect->Play();
    }

    // Settles what had to wait while the button was held. The guide point is given once per
    // release: twenty attempts in one hold add 1.
    void OnReleased()
    {
        if (!Owner().IsActive())
            return;
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_ARTIFACT_UPGRADE_ONE_CHALLENGE, 1);
        // A choice is only ever made with an artifact shown, so `shown` needs no check of its own
        // here.
        if (selectPiece && !Artifacts::CanPay(Holdings(), Catalogue(), *shown, *selectPiece))
            selectPiece.reset();
        // With the button released, an artifact that has reached its maximum on pieces can now
        // swap "Enhance" for "Dismantle".
        Refresh();
    }

    View<ListView> artifacts;
    View<> detail;
    View<Label> beforeOptionTxt;
    View<Label> afterOptionTxt;
    std::array<ArtifactPieceElement, Artifacts::Grades> piece;
    View<Label> hintTxt;
    View<Button> upgradeBtn;
    View<Button> dismantleBtn;
    View<Clips> resultToast;
    View<Label> resultToastText;
    View<Particles> resultEffect;

    // Points into the catalogue's table, in the order of the list's lines after the header.
    std::vector<const ArtifactInfo*> rows;
    std::shared_ptr<Artifact> shown;
    std::optional<int> selectPiece; ///< The grade that the next attempt is paid with.
    HoldToRepeat hold;
};

} // namespace

COMPONENT(ArtifactBundles);
COMPONENT(ArtifactItem);
COMPONENT(UIElement_Artifact);

} // namespace game
