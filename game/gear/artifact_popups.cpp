#include "game/gear/artifact_popups.h"

#include "engine/draw/particles.h"
#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "engine/widget/layout.h"
#include "game/core/pacing.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/screen_kit.h"
#include "game/server/pending_saves.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using namespace ScreenKit;
using Artifacts::Piece;

constexpr double SecondsBeforeReveal = 0.27;
constexpr double SecondsAfterReveal = 1;

/// How the pieces of an opening are laid out and revealed.
struct RevealPlan {
    int columns;
    float cellSize;
    int atOnce;
    double secondsBetween;
};

constexpr RevealPlan OneByOne{10, 140, 1, 0.01};
constexpr RevealPlan RowByRow{15, 90, 15, 0.04};

/// By the piece's grade, from 1.
constexpr std::string_view RevealSounds[] = {"뽑기일반", "뽑기영웅", "뽑기전설"};
constexpr std::string_view RevealEffects[] = {"", "rare", "epic"};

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

class UIPopup_ArtifactResult : public ArtifactReceipt {
public:
    void SetData(std::vector<const Piece*> pieces)
    {
        pieces.resize(std::min(pieces.size(), slot.size()));
        const int count = static_cast<int>(pieces.size());
        const RevealPlan plan = count > IntDefine::GachaCountAdvanced ? RowByRow : OneByOne;
        results->columns = std::min(count, plan.columns);
        results->cell = {plan.cellSize, plan.cellSize};
        results->Area().Invalidate();
        for (int i = 0; i < std::ssize(slot); ++i) {
            slot[i]->Hide();
            slot[i].SetActive(i < count);
        }
        revealing.Restart(Reveal(std::move(pieces), plan));
    }

    VIEWS(BaseViews<ArtifactReceipt>(this), results, slot)

private:
    Routine Reveal(std::vector<const Piece*> pieces, RevealPlan plan)
    {
        OfferToClose(false);
        co_await Seconds(SecondsBeforeReveal);
        const Ticks start = Time().Now();
        for (size_t i = 0; i < pieces.size(); ++i) {
            co_await SecondsAfter(start, (i / plan.atOnce + 1) * plan.secondsBetween);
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

    View<Grid> results;
    std::vector<View<UIElement_Artifact_Gacha>> slot;
    RoutineGroup revealing{this, Step::Physics, EndsOn::Deactivation};
};

} // namespace

COMPONENT(UIPopup_ArtifactDismantle);
COMPONENT(UIElement_Artifact_Gacha);
COMPONENT(UIPopup_ArtifactResult);

void ShowArtifactDismantle(GameData::Artifact& artifact)
{
    const std::vector<Artifacts::Dismantled> lines = Artifacts::Dismantle(Holdings(), Catalogue(), artifact);
    if (lines.empty())
        return TellRefusal("분해할 재료가 존재하지 않습니다.");
    SaveArtifacts();
    ShowPopup<UIPopup_ArtifactDismantle>(UIType::PopupArtifactDismantle, lines);
}

void OpenArtifactGacha(int gachaCount)
{
    if (Holdings().goods.artifactCoin < gachaCount)
        return TellRefusal("전리품 보따리가 부족합니다.");
    std::vector<const Piece*> pieces = Artifacts::OpenBundles(Holdings(), Catalogue(), gachaCount, RandUtil::Shared());
    if (pieces.empty())
        return LogError("The tables name no piece that a bundle could hold");
    SaveArtifacts();
    ShowPopup<UIPopup_ArtifactResult>(UIType::PopupArtifactResult, std::move(pieces));
}

} // namespace game
