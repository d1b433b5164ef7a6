/*
 * Edits a figure's place while its sheet holds a cell that is no number, x4, and checks that the
 * save reports an error and leaves the file byte for byte as typed.
 */
#include "engine/store/files.h"
#include "gallery/gallery.h"
#include "tests/support/driven.h"
#include "tests/support/logged_errors.h"

namespace {

struct FigurePlaceTest : DrivenTest {
    FigurePlaceTest() : DrivenTest(gallery::Boot) {}
};

TEST_F(FigurePlaceTest, ASheetWithATypingErrorIsNotOverwritten)
{
    const LoggedErrors errors;
    const std::filesystem::path sheet = platform.dataFolder / "SkinSetupData.csv";
    const std::string typed = "name,type,division,positionX,positionY\nHero,Costume,,12,x4\n";
    ASSERT_TRUE(engine::WriteFileAtomically(sheet, typed));
    // The wait for the error keeps the comparison below from running before the save was tried.
    Play({"tap Figures", "run 0.2", "drag Stand 100 -40", "tap Save", "until has an error 1"});
    EXPECT_EQ(engine::ReadFile(sheet), typed);
}

} // namespace
