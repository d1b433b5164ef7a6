/*
 * Runs short scripts through the driver against a tiny program with one button, and checks both
 * the verdict of RunScript and the text it writes. The button counts its taps in its own label, so
 * a script can see whether a command took effect.
 */
#include "driver/script.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::HasSubstr;

namespace {

void BootCounter(World&)
{
    Object& screen = Template("Screen", R"({"Canvas": {}, "children": [
        {"name": "Count", "Rect": {"height": 80}, "Button": {}, "Label": {"text": "stage 0"}}]})")
                         .Instantiate();
    Button& button = *screen.Find<Button>();
    // The count lives in the listener, so booting again after a restart begins at "stage 0".
    button.onClick.Listen(screen, [&button, count = 0]() mutable { button.SetText(Tr("stage {0}", ++count)); });
}

TEST(Driver, AScriptEndsAtTheFirstLineThatFailsAndSaysWhy)
{
    // A script and what its answers must contain. An empty complaint means that the script must
    // succeed; there, "nonsense" after quit must not be reached.
    const std::pair<std::string, std::string> cases[] = {
        {"# fine\ntap Count\nuntil \"stage 1\"\nread Count\n= stage 1\n! tap Nothing\nquit\nnonsense", ""},
        {"tap Count\nrestart\nread Count\n~ 1", "line 4: ~ 1: the answer was \"stage 0\""},
        {"until victory 0.5", "\"victory\" did not show within 0.5 s"},
        {"tap Nothing", "Nothing"},
        {"! tap Count", "should have been refused"},
        {"run soon", "\"soon\" is not a number"},
        {"run 1 2", "\"2\" is too much"},
        {"stick 1 0", "no stick"},
        {"close\nrun 1", "line 2: run 1: the game has quit"},
        {"device {\"sistem\": 1}", "unknown key"},
        {"dance", "there is no command"},
    };
    for (const auto& [lines, complaint] : cases) {
        // A new driver for each case, so that no taps carry over.
        driver::Driver driver(BootCounter);
        std::istringstream script(lines);
        std::ostringstream answers;
        EXPECT_EQ(driver::RunScript(driver, script, answers), complaint.empty()) << answers.str();
        EXPECT_THAT(answers.str(), HasSubstr(complaint));
    }
}

} // namespace
