/*
 * Drawn items are laid out in a grid, framed by grade and brought in with a sound, and a crate is
 * animated before them. A slot is placed and given its data while inactive, since its activation
 * plays the sound that SetData chose. The crate's motion is a function of elapsed share alone, so
 * each frame can be posed without regard to the one before.
 */
#include "game/shop/prize_reveal.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/core/audio_manager.h"
#include "game/data/gear_kinds.h"
#include "game/data/items.h"

namespace game {
namespace {

constexpr int HeroGrade = 4;
constexpr int LegendGrade = 5;
constexpr int LastItem = 24; ///< Those with a higher number are framed like it.
constexpr float RattlingShare = 0.5f;

/// How so many slots, or fewer, fill the stage.
struct Arrangement {
    int mostSlots;
    int columns;
    float pitch;
    float scale;
};

// Sorted by mostSlots, because the search takes the first entry that is large enough: 7 items use
// the entry for 8.
constexpr Arrangement Arrangements[] = {{5, 5, 280, 1.6f},   {6, 3, 280, 1.6f},  {8, 4, 280, 1.6f},
                                        {10, 5, 280, 1.6f},  {24, 8, 206, 1.3f}, {30, 10, 170, 1.1f},
                                        {90, 15, 112, 0.75f}};

const Arrangement& ArrangementOf(int count)
{
    // The search stops before the last entry, so finding nothing yields that entry and not the
    // end. More than 90 items are thus laid out like 90.
    return *std::find_if(std::begin(Arrangements), std::end(Arrangements) - 1,
                         [&](const Arrangement& each) { return count <= each.mostSlots; });
}

} // namespace

COMPONENT(UIElement_Gacha);
COMPONENT(GachaBox);

void UIElement_Gacha::SetData(std::string_view goodsType, std::string_view goodsCode, Text count)
{
    face->Show(goodsType, goodsCode, std::move(count));

    // The look of an item bears its code, and is celebrated like the item itself.
    const GearKind* kind = GearKind::Of(goodsCode);
    // Goods that are no gear get number 0 and keep the frame and stars the slot had.
    const int number = kind ? GameUtil::GetItemNumber(goodsCode) : 0;
    const int grade = GameUtil::GetItemGrade(std::min(number, LastItem));
    if (number > 0) {
        const bool isOrora = kind->upload == Upload::Orora;
        back->SetSprite({"AtlasUI", fmt::format("{}Slot_Frame{}", isOrora ? "p_" : "", grade)});
        for (int i = 0; i < std::ssize(star); ++i)
            star[i].SetActive(!isOrora && i < GameUtil::GetItemStarCount(number, grade));
    }
    heroEffect.SetActive(grade == HeroGrade);
    legendEffect.SetActive(grade == LegendGrade);
    // The field is only a view, which the literals outlive.
    sound = grade == HeroGrade ? "뽑기영웅" : grade == LegendGrade ? "뽑기전설" : "뽑기일반";
}

void UIElement_Gacha::Place(int index, int count)
{
    const Arrangement& grid = ArrangementOf(count);
    // Rows are rounded up, and a last row that is not full is centred by its own length. Of 7
    // items in 4 columns there are (7 + 3) / 4 = 2 rows; index 5 is second of the 3 in the lower
    // row, so its place is (0, -0.5), or (0, -140) at a pitch of 280.
    const int rows = (count + grid.columns - 1) / grid.columns;
    const int row = index / grid.columns;
    const int inRow = std::min(grid.columns, count - row * grid.columns);
    const Vec2 place{index % grid.columns - (inRow - 1) / 2.0f, (rows - 1) / 2.0f - row};
    Owner().Get<Rect>()->MoveTo(place * grid.pitch);
    Owner().scale = {grid.scale, grid.scale};
}

int UIElement_Gacha::Columns(int count)
{
    return ArrangementOf(count).columns;
}

void UIElement_Gacha::OnActivated()
{
    if (!sound.empty())
        PlaySound(sound);
}

Task<> GachaBox::Open(SpriteName bodySprite, SpriteName lidSprite, double seconds)
{
    body->SetSprite(bodySprite);
    lid->SetSprite(lidSprite);
    Owner().SetActive(true);
    // The animation runs beside the wait below, both for the same time, and ends early if the
    // crate is deactivated.
    Start(Animate(seconds, Ease::Linear, [this](float share) { Pose(share); }), Step::Frame, EndsOn::Deactivation);
    co_await Seconds(seconds);
    Owner().SetActive(false);
}

void GachaBox::Pose(float share)
{
    // The first half strains and the second opens. At share 0.25 strain is 0.5 and opened 0; at
    // 0.625 strain is full and opened is sqrt(0.125 / 0.5) = 0.5, which puts the lid at (-35, 85),
    // turned by 14. The square root makes the lid leap off fast and then slow down.
    const float strain = std::min(share / RattlingShare, 1.0f);
    const float opened = std::sqrt(std::max(share - RattlingShare, 0.0f) / (1 - RattlingShare));
    crate->rotation = opened > 0 ? 0 : 9 * strain * std::sin(share * 48);
    crate->scale = opened > 0 ? Vec2{1.1f, 1.1f} : Vec2{1 + 0.14f * strain, 1 - 0.1f * strain};
    lid->Area().MoveTo({-70 * opened, 170 * opened});
    lid.Owner().rotation = 28 * opened;
    light->scale = Vec2{1, 1} * (0.5f + 0.4f * strain + 1.1f * opened);
    light->rotation = -50 * share;
}

} // namespace game
