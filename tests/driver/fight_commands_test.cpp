/*
 * Plays a fight by driver commands and checks the strike marks by counting yellow pixels in the
 * finished picture, so it covers the way from the command to the screen.
 */
#include "engine/draw/screen.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

using namespace engine;

namespace {

struct FightCommands : DrivenTest {
    FightCommands() : DrivenTest(game::Boot) {}

    /// How many pixels of the picture are as yellow as the marks.
    int64_t Yellow()
    {
        const Bitmap picture = Game().Get<Screen>().TakePicture();
        return std::ranges::count(picture.pixels, ToPixel(Color::Rgb(0xffff00)));
    }
};

TEST_F(FightCommands, MarksOutlineWhereTheHeroHasJustStruck)
{
    Play({"player tests/players/veteran.json", "go BattleScene", "run 2", "marks on", "tap Attack"});
    const int64_t struck = Yellow();
    Do("marks off");
    // The picture without marks tells how much yellow the scene has by itself; only the difference
    // counts.
    EXPECT_GT(struck, Yellow() + 1000);
    Play({"marks on", "run 1"});
    // With marks on again, a second later the old strike must have gone from the picture.
    EXPECT_LT(Yellow(), struck - 1000);
}

} // namespace
