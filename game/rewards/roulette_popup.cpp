/*
 * Runs a prize wheel that the player pays for in chip coins, by hand or automatically. `Spin`
 * draws the slice and pays before anything moves, and the routines then turn the wheel to a result
 * that is already fixed. Manual and automatic spins share `Spin` and the `spinning` group, so
 * there is one spin at a time. The place of a prize in the table is also the number of its slice,
 * from the drawing to the toast.
 */
#include "engine/app/random.h"
#include "engine/scene/template.h"
#include "engine/widget/toggle.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/unseen_prize.h"
#include "game/rewards/board_rules.h"
#include "game/ui/goods_icons.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using TableData::RouletteInfo;

constexpr float UsualSpinSeconds = 2;
// Sets how many full turns a spin makes: 4 in the usual 2 seconds, 2 in a spin of 1 second.
constexpr float TurnsPerSecond = 2;
constexpr double PauseBetweenAutoSpins = 0.5;
// Below one half, so the wheel cannot stop on the line between two slices or on a neighbour.
constexpr float MostOffMiddle = 0.375f; ///< How far from a slice's middle the wheel may stop, in slices.
// From the centre of the wheel to each prize.
constexpr float PrizeRadius = 258;

constexpr std::string_view Rules[] = {
    "- 심판의 룰렛은 시즌제로 운영됩니다.",
    "- 시즌에 맞춰 보상의 종류, 수량, 확률이 변경됩니다.",
    "- 이번 시즌은 4월 마지막주 서버점검 전까지 진행됩니다. (정확한 날짜 추후 공지)",
    "* 룰렛코인은 일일업무, 상점에서 획득할 수 있습니다.",
    "[룰렛 확률표]",
};

constexpr std::string_view Odds[] = {
    "- 마정석 10만개 : 22%",       "- 골드 5,000억개 : 18.95%",   "- 소울스톤 4만개 : 18.95%",
    "- 달의원석 3만개 : 18.95%",   "- 링크스톤 20개 : 10%",       "- 소울스톤 10만개 : 10%",
    "- 링크스톤 1,000개 : 1%",     "- 무기 신화 1성 1개 : 0.05%", "- 바디 신화 1성 1개 : 0.05%",
    "- 머리 신화 1성 1개 : 0.05%",
};

void PopUpRouletteToolTip()
{
    Text text;
    for (const std::string_view line : Rules)
        text += Tr(line) + Raw("\n\n");
    for (const std::string_view line : Odds)
        text += Tr(line) + Raw("\n");
    UIManager::Instance()->ShowTooltip(Tr("심판의 룰렛"), text, {}, true);
}

// The order of the rows matters, as slices are numbered by it.
const std::vector<RouletteInfo>& Prizes()
{
    return TableManager::Instance()->rouletteInfoData.Rows();
}

/// The prize on one slice. It goes round with the wheel, but stays upright.
class RoulettePiece : public Component {
public:
    void Setup(const RouletteInfo& prize)
    {
        LoadGoodsImg(*imageIcon, prize.goods_type, prize.goods_code);
        textDescription->SetText(Raw(GameUtil::GetCommaFormat(prize.goods_count)));
    }

    void UiResultOnOff(bool isWon) { uiResult.SetActive(isWon); }

    VIEWS(imageIcon, textDescription, uiResult)

private:
    View<Image> imageIcon;
    View<Label> textDescription;
    View<> uiResult;
};

/// A spin is paid and saved when it begins, so that no save can hold its price without its prize; the wheel only shows
/// it. Spins go on while the popup is hidden.
class UIPopup_Roulette : public UIPop {
public:
    void Open() override
    {
        for (size_t slice = 0; slice < piece.size(); ++slice) {
            // The layout may hold more pieces than there are prizes; the spare ones are hidden.
            piece[slice].SetActive(slice < Prizes().size());
            if (slice < Prizes().size())
                piece[slice]->Setup(Prizes()[slice]);
        }
        // Places the prizes without moving the wheel, which may be in the middle of a spin when
        // the popup opens again.
        TurnTo(wheel->rotation);
        MarkWon(std::nullopt);
        UpdateMyChipCoin();
        rouletteCost1->SetText(Raw(std::to_string(Cost())));
        rouletteCost10->SetText(Raw(std::to_string(10 * Cost())));
    }

    /// In seconds. The speed button halves it; switched off again, it sets the usual one, whatever the layout said.
    float spinDuration = UsualSpinSeconds;
    Ease spinningCurve = Ease::OutCubic;
    FIELDS(Base<UIPop>(this), spinDuration, spinningCurve)
    VIEWS(wheel, piece, buttonSpin, rouletteCost1, rouletteCost10, myChipCoinCount, toggleFast, toggleAuto, info, close)

private:
    void OnCreated() override
    {
        buttonSpin->onClick.Listen(*this, [this] {
            // The button must not take a press while automatic spins run, another claim is under
            // way or the wheel turns. It is switched off only once the spin is paid, and
            // `CoOnSpin` switches it on again.
            if (!toggleAuto->IsOn() && !ClaimGuard::IsTaken() && !spinning.IsRunning() && Spin())
                buttonSpin->SetInteractable(false);
        });
        toggleFast->onChanged.Listen(*this, [this](bool isOn) {
            PrefsUtil::SetBool("rouletteSpeed", isOn);
            spinDuration = isOn ? spinDuration / 2 : UsualSpinSeconds;
        });
        toggleAuto->onChanged.Listen(*this, [this](bool isOn) {
            PrefsUtil::SetBool("rouletteAuto", isOn);
            // Ends only the loop. A spin that has begun belongs to `spinning` and turns to its
            // end.
            autoSpinning.Stop();
            if (isOn)
                autoSpinning.Restart(CoSpinAuto());
        });
        info->onClick.Listen(*this, PopUpRouletteToolTip);
        close->onClick.Listen(*this, [this] {
            if (spinning.IsRunning() || toggleAuto->IsOn())
                return TellRefusal("룰렛이 작동중입니다.");
            ClosePopup();
        });
    }

    static float PieceAngle() { return 360 / std::max<int>(Prizes().size(), 1); }
    static int64_t Cost() { return TableManager::Instance()->commonData.GetRouletteCost(); }

    void UpdateMyChipCoin()
    {
        const GameData::Goods& goods = DataManager::Instance()->goods;
        // The count leaves out a prize the wheel has not shown yet, while the look of the button
        // goes by the coins the player really has.
        myChipCoinCount->SetText(Raw(std::to_string(UnseenPrize::LeftOutOf(goods).chipCoin)));
        buttonSpin->SetLook(goods.chipCoin >= Cost() ? "primaryButton" : "greyButton");
    }

    /// The slices follow each other clockwise, so turning by so many of them brings one under the pointer.
    void TurnTo(float degrees)
    {
        wheel->rotation = degrees;
        // Each prize is moved to its place on the circle and not rotated, which keeps it upright.
        // With slices of 36 degrees and the wheel at 72, slice 2 lies at 72 - 2 * 36 = 0, at the
        // pointer.
        for (int slice = 0; slice < std::ssize(piece); ++slice)
            piece[slice].Owner().Get<Rect>()->MoveTo(Affine::Of({}, degrees - slice * PieceAngle()) *
                                                     Vec2{0, PrizeRadius});
    }

    void MarkWon(std::optional<int> won)
    {
        // An empty `won` equals no slice, and so clears every mark.
        for (int slice = 0; slice < std::ssize(piece); ++slice)
            piece[slice]->UiResultOnOff(slice == won);
    }

    /// False if the player cannot pay.
    bool Spin()
    {
        // Counts as success without paying again. The automatic loop may wake before the wheel has
        // stopped, and then waits another round instead of ending.
        if (spinning.IsRunning())
            return true;
        const WheelSpin spin = SpinWheel(*DataManager::Instance(), *TableManager::Instance(), EngineRandom());
        if (!Pay(spin.claim))
            return false;
        // Cleared only after the payment, so a failed try leaves the last result on show.
        MarkWon(std::nullopt);
        spinning.Restart(CoOnSpin(spin.slice));
        UpdateMyChipCoin();
        return true;
    }

    /// Until the wheel has stopped, no balance shows the prize either.
    Routine TurnWheel(int slice, RouletteInfo prize)
    {
        // Holds the prize back for as long as this routine lives, so it has to stay a named
        // variable even though nothing reads it.
        const auto hidden = UnseenPrize::Hide(prize.goods_type, prize.goods_count);

        // Full turns from earlier spins are dropped, or the angle would grow with each spin and
        // lose precision.
        const float start = std::fmod(wheel->rotation, 360.0f);
        // With slices of 36 degrees, slice 3 lands between 2.625 * 36 = 94.5 and 3.375 * 36 =
        // 121.5 degrees.
        const float landing = (slice + EngineRandom().Range(-MostOffMiddle, MostOffMiddle)) * PieceAngle();
        // Rounded to whole turns, as a part of a turn would carry the wheel past the drawn slice.
        const float end = landing + std::round(spinDuration * TurnsPerSecond) * 360;
        for (float share = 0; share < 1;) {
            co_await NextFrame();
            // The duration is read anew each frame, so the speed button also acts on a running
            // spin. The end stays as it was set.
            share += Time().Delta() / spinDuration;
            const float degrees = std::lerp(start, end, Eased(spinningCurve, share));
            // Compares with the angle of the frame before, so it has to stand before `TurnTo`. A
            // click falls where the nearest slice changes: at 36 degrees a slice, on passing 18. A
            // fast frame that skips several slices clicks once.
            if (IsActive() && std::lround(degrees / PieceAngle()) != std::lround(wheel->rotation / PieceAngle()))
                PlaySound(Sfx::Click);
            TurnTo(degrees);
        }
    }

    Routine CoOnSpin(int slice)
    {
        const RouletteInfo prize = Prizes()[slice];
        co_await TurnWheel(slice, prize);
        buttonSpin->SetInteractable(true);

        MarkWon(slice);
        // The toast below still comes while the popup is hidden; only the sound is left out.
        if (IsActive())
            PlaySound(Sfx::Get);
        const Text name = prize.goods_type == "costume" ? Tr("코스튬") : GoodsName(prize.goods_type, prize.goods_code);
        UIManager::Instance()->ShowToast(
            Tr("{0}을(를) {1}개 획득했습니다", name, GameUtil::GetCommaFormat(prize.goods_count)));
    }

    Routine CoSpinAuto()
    {
        // The wait is measured from the start of a spin, so the pause is what remains after the
        // wheel has stopped. The loop ends when a spin cannot be paid, and the toggle then goes
        // off, which also lets the popup be closed.
        while (Spin())
            co_await Seconds(spinDuration + PauseBetweenAutoSpins);
        toggleAuto->SetOn(false);
    }

    View<> wheel;
    std::vector<View<RoulettePiece>> piece;
    View<Button> buttonSpin, info, close;
    View<Label> rouletteCost1, rouletteCost10, myChipCoinCount;
    View<Toggle> toggleFast, toggleAuto;
    RoutineGroup spinning{this};
    // Separate from `spinning`, so that the loop can be stopped without breaking off the wheel.
    RoutineGroup autoSpinning{this};
};

} // namespace

COMPONENT(RoulettePiece);
COMPONENT(UIPopup_Roulette);

} // namespace game
