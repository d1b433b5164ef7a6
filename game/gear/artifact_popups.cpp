/*
 * Dismantles artifacts and opens bundles, then shows the outcome in a popup. Both functions let
 * the rules change the player's data first, send the save, and only then open the popup, so
 * closing it early loses nothing. The popup for bundles reveals its pieces in a timed routine that
 * holds back the closing buttons until it is through, and a change of speed starts that routine
 * over.
 */
#include "game/gear/artifact_popups.h"

#include "engine/draw/particles.h"
#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "engine/widget/layout.h"
#include "engine/widget/toggle.h"
#include "game/core/pacing.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/screen_kit.h"
#include "game/server/pending_saves.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/reveal_pace.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using namespace ScreenKit;
using Artifacts::Piece;

// Gives the last piece a moment on screen before the popup can be closed.
constexpr double SecondsAfterReveal = 1;

/// How the pieces of an opening are laid out and revealed.
struct RevealPlan {
    int columns;
    float cellSize;
    int atOnce;
    double RevealPace::* between;
};

constexpr RevealPlan OneByOne{10, 140, 1, &RevealPace::item};
constexpr RevealPlan RowByRow{15, 90, 15, &RevealPace::row};

/// By the piece's grade, from 1.
constexpr std::string_view RevealSounds[] = {"뽑기일반", "뽑기영웅", "뽑기전설"};
constexpr std::string_view RevealEffects[] = {"", "rare", "epic"};

// The purse goes along with the pieces, since both actions also change the player's goods: powder
// comes in, or bundles go out.
void SaveArtifacts()
{
    PendingSaves::Instance()->Send({.lists = {Upload::Artifact}, .money = true});
}

/// A popup that only shows what has happened already.
class ArtifactReceipt : public UIPop {
public:
    VIEWS(closeBtn, confirmBtn)

protected:
    void OnCreated() override
    {
        for (const View<Button>& button : {closeBtn, confirmBtn})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    View<Button> closeBtn;
    View<Button> confirmBtn;
};

class UIPopup_ArtifactDismantle : public ArtifactReceipt {
public:
    // Lines are packed and need not match grades. With pieces of grades 1 and 3 only, the first
    // two groups are shown and the third is hidden.
    void SetData(std::span<const Artifacts::Dismantled> lines)
    {
        for (size_t i = 0; i < group.size(); ++i) {
            DismantleGroup& shown = group[i];
            shown.material.Owner().Parent()->SetActive(i < lines.size());
            if (i >= lines.size())
                continue;
            const auto& [piece, count, powder] = lines[i];
            shown.material->Show("artifact", piece->artifactCode, TimesText(count));
            shown.powder->Show(Artifacts::PowderOf(piece->category).code, "", TimesText(powder));
        }
    }

    VIEWS(BaseViews<ArtifactReceipt>(this), group)

private:
    struct DismantleGroup {
        View<RewardSlot> material;
        View<RewardSlot> powder;
        VIEWS(material, powder)
    };

    std::array<DismantleGroup, Artifacts::Grades> group;
};

/// The place of one piece among the results. It keeps its cell while the piece is still hidden.
class UIElement_Artifact_Gacha : public GoodsFace {
public:
    void Hide() { listBody.SetActive(false); }

    void Reveal(const Piece& piece)
    {
        // Grade 1 becomes index 0 and grade 3 index 2. A grade outside that range is moved to the
        // nearest end, so neither array is read out of bounds.
        const int rank = std::clamp(piece.artifactGrade, 1, Artifacts::Grades) - 1;
        ShowGoods("artifact", piece.artifactCode);
        listBody.SetActive(true);
        PlaySound(RevealSounds[rank]);
        if (!RevealEffects[rank].empty())
            effect->Play(RevealEffects[rank]);
    }

    VIEWS(BaseViews<GoodsFace>(this), listBody, effect)

private:
    View<> listBody;
    View<Particles> effect;
};

// Lays out the pieces of one opening and reveals them. They already belong to the player, so
// nothing here affects what was won.
class UIPopup_ArtifactResult : public ArtifactReceipt {
public:
    /// Each opening begins fast.
    void SetData(std::vector<const Piece*> opened)
    {
        // Pieces beyond the layout's slots are not shown, though the player has them all the same.
        opened.resize(std::min(opened.size(), slot.size()));
        pieces = std::move(opened);
        plan = std::ssize(pieces) > IntDefine::GachaCountAdvanced ? RowByRow : OneByOne;
        // A small opening does not leave empty columns: 7 pieces one by one take 7 columns, while
        // 30 in rows take 15.
        results->columns = std::min(static_cast<int>(pieces.size()), plan.columns);
        results->cell = {plan.cellSize, plan.cellSize};
        results->Area().Invalidate();
        // Set without notice, or the listener would start a reveal of its own besides the one
        // below.
        speedToggle->SetOn(true, Notify::Nobody);
        revealing.Restart(Reveal(FastReveal));
    }

    VIEWS(BaseViews<ArtifactReceipt>(this), results, slot, speedToggle)

private:
    void OnCreated() override
    {
        // The base connects the two closing buttons; without this call the popup could not be
        // closed by them.
        ArtifactReceipt::OnCreated();
        speedToggle->onChanged.Listen(
            *this, [this](bool isFast) { revealing.Restart(Reveal(isFast ? FastReveal : UsualReveal)); });
    }

    Routine Reveal(RevealPace pace)
    {
        OfferToClose(false);
        // A restart may come halfway through, so pieces already revealed are hidden again. Slots
        // without a piece are switched off entirely.
        for (size_t i = 0; i < slot.size(); ++i) {
            slot[i]->Hide();
            slot[i].SetActive(i < pieces.size());
        }
        co_await Seconds(pace.before);
        // Each wait below is measured from this moment and not from the last piece, so small
        // delays do not add up over a long reveal.
        const Ticks start = Time().Now();
        for (size_t i = 0; i < pieces.size(); ++i) {
            // The division is whole. In rows of 15, pieces 0 to 14 come after one interval and 15
            // to 29 after two; one by one, piece 4 comes after five.
            co_await SecondsAfter(start, (i / plan.atOnce + 1) * pace.*plan.between);
            slot[i]->Reveal(*pieces[i]);
        }
        co_await Seconds(SecondsAfterReveal);
        OfferToClose(true);
    }

    void OfferToClose(bool isOffered)
    {
        closeBtn->SetInteractable(isOffered);
        confirmBtn.SetActive(isOffered);
    }

    std::vector<const Piece*> pieces;
    RevealPlan plan = OneByOne;
    View<Grid> results;
    std::vector<View<UIElement_Artifact_Gacha>> slot;
    OptionalView<Toggle> speedToggle; ///< Older layouts lack it. Another pace shows the pieces anew.
    RoutineGroup revealing{this, Step::Physics, EndsOn::Deactivation};
};

} // namespace

COMPONENT(UIPopup_ArtifactDismantle);
COMPONENT(UIElement_Artifact_Gacha);
COMPONENT(UIPopup_ArtifactResult);

void ShowArtifactDismantle(GameData::Artifact& artifact)
{
    const std::vector<Artifacts::Dismantled> lines = Artifacts::Dismantle(Holdings(), Catalogue(), artifact);
    // No line means that nothing was turned into powder, so there is nothing to save.
    if (lines.empty())
        return TellRefusal("분해할 재료가 존재하지 않습니다.");
    SaveArtifacts();
    ShowPopup<UIPopup_ArtifactDismantle>(UIType::PopupArtifactDismantle, lines);
}

void OpenArtifactGacha(int gachaCount)
{
    // `OpenBundles` also returns nothing when bundles are short. Checking here first leaves its
    // empty result with one meaning, that the tables hold no basic piece.
    if (Holdings().goods.artifactCoin < gachaCount)
        return TellRefusal("전리품 보따리가 부족합니다.");
    std::vector<const Piece*> pieces = Artifacts::OpenBundles(Holdings(), Catalogue(), gachaCount, RandUtil::Shared());
    if (pieces.empty())
        return LogError("The tables name no piece that a bundle could hold");
    SaveArtifacts();
    ShowPopup<UIPopup_ArtifactResult>(UIType::PopupArtifactResult, std::move(pieces));
}

} // namespace game
