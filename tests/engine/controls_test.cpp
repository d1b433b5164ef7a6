/*
 * Builds widgets from JSON, sends them touches, keys and text as a player would, and checks what
 * they show and what they report to listeners. The tests share one concern: a change by the player
 * is reported once, while a silent change shows but is not reported. Text entry has its own
 * fixture, which starts with a focused field, and the Korean composer is also tested alone, key by
 * key. Time matters for clips and for repeated taps, so those tests run the world between events.
 */
#include "engine/app/utf8.h"
#include "engine/widget/clips.h"
#include "engine/widget/drop_down.h"
#include "engine/widget/input_field.h"
#include "engine/widget/joystick.h"
#include "engine/widget/slider.h"
#include "tests/support/logged_errors.h"
#include "tests/support/widget_test.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using Controls = WidgetTest;

TEST_F(Controls, TabsSwitchPagesAndReportOnceButNotTheirHandlersOwnChoice)
{
    MakeCanvas(R"({"name": "Tabs", "style": "tabs", "children": [
        {"name": "A", "style": "tab", "Toggle": {"page": "PageA"}}, {"name": "B", "style": "tab", "Toggle": {"page": "PageB"}},
        {"name": "Locked", "style": "tab"}]},
        {"name": "PageA", "Label": {"text": "first"}}, {"name": "PageB", "Label": {"text": "second"}})");
    EXPECT_FALSE(IsTextShown("second"));
    ToggleGroup& tabs = The<ToggleGroup>("Tabs");
    std::vector<int> reports;
    tabs.onChanged.Listen(tabs, [&](int index) {
        reports.push_back(index);
        // When the listener is called the switch is complete: exactly one toggle is on, neither
        // none nor two.
        EXPECT_EQ(std::ranges::count_if(tabs.Toggles(), &Toggle::IsOn), 1);
        // A choice made by the listener itself takes effect but is not reported, which also keeps
        // it from calling itself again.
        if (index == 2)
            tabs.Select(1);
    });

    Tap("B");
    Tap("B");
    Tap("Locked");
    EXPECT_EQ(Read("Tabs"), "B");
    EXPECT_TRUE(IsTextShown("second") && !IsTextShown("first"));
    tabs.Select(0, Notify::Nobody);
    The<Toggle>("B").SetOn(true);
    // One report each for the first tap on B, the tap on Locked and the final SetOn. The second
    // tap on B changed nothing, and Select was told to notify nobody.
    EXPECT_THAT(reports, ElementsAre(1, 2, 1));
}

TEST_F(Controls, ACheckBoxFlipsAndCanBeSetSilently)
{
    MakeCanvas(R"({"name": "Skip", "style": "checkBox"})");
    Toggle& box = The<Toggle>("Skip");
    std::vector<bool> reports;
    box.onChanged.Listen(box, [&](bool on) { reports.push_back(on); });
    Tap("Skip");
    Tap("Skip");
    box.SetOn(true, Notify::Nobody);
    // The silent change is missing here, yet the picture checked below has followed it.
    EXPECT_THAT(reports, ElementsAre(true, false));
    EXPECT_TRUE(The("On").IsActive() && !The("Off").IsActive());
}

TEST_F(Controls, ASliderFollowsTheFingerInStepsUpToItsEnd)
{
    MakeCanvas(
        R"({"name": "Count", "style": "slider", "Rect": {"width": 744}, "Slider": {"most": 7, "wholeNumbers": true}})");
    // Eight values lie 100 apart from -350 to 350, which leaves 22 of the 744 free at either end.
    // The finger at -140 is at 2.1, so the value is 2 and the knob snaps to -150.
    Finger(Kind::Down, {-140, 0});
    EXPECT_EQ(Read("Count"), "2");
    EXPECT_NEAR(The("Knob").OnScreen().Center().x, -150, 0.1);
    // Past the end and well off the slider, the finger still holds it, and the value stops at 7.
    Finger(Kind::Move, {900, 300});
    EXPECT_EQ(Read("Count"), "7");
}

TEST_F(Controls, ASliderShowsNothingOfNothingAsEmpty)
{
    MakeCanvas(R"({"name": "Progress", "style": "slider", "Slider": {"value": 0.5}})");
    // A progress of 0 / 0 is NaN, for which every comparison is false, so limiting it to a range
    // needs care. It must read as 0.
    The<Slider>("Progress").SetValue(NAN);
    EXPECT_EQ(Read("Progress"), "0");
}

TEST_F(Controls, ADropDownOffersItsOptionsAndClosesOnATouchElsewhere)
{
    MakeCanvas(
        R"({"name": "Start", "Button": {}},
           {"name": "Server", "style": "dropDown", "Rect": {"width": 300}, "DropDown": {"options": ["a", "b"]}})");
    DropDown& server = The<DropDown>("Server");
    std::vector<int> reports;
    server.onChanged.Listen(server, [&](int index) { reports.push_back(index); });
    int starts = 0;
    The<Button>("Start").onPress.Listen(server, [&] { ++starts; });
    Tap("Server");
    // This point lies on Start, but the touch only closes the menu and must not press what is
    // below.
    TapAt({800, 0});
    EXPECT_FALSE(IsTextShown("b"));
    TapAt({800, 0});
    EXPECT_EQ(starts, 0) << "not even by a double click beside it";
    // Long enough for the next tap not to count as part of a double click.
    RunSeconds(0.5);
    TapAt({800, 0});
    EXPECT_EQ(starts, 1);
    Tap("Server");
    Send(KeyEvent{Key::Back});
    EXPECT_FALSE(IsTextShown("b"));
    Tap("Server");
    Tap("Option[2]");
    EXPECT_EQ(Read("Server"), "b");
    // The report gives the index from 0, so "b" is 1. Closing the menu twice without a choice
    // reported nothing.
    EXPECT_THAT(reports, ElementsAre(1));
}

TEST_F(Controls, ABoxThatComesUpLiesOverAnOpenDropDown)
{
    MakeCanvas(R"({"name": "Server", "style": "dropDown", "DropDown": {"options": ["a", "b"]}},
                  {"name": "Box", "active": false, "Canvas": {"order": 1}, "Button": {}})");
    Tap("Server");
    The("Box").Owner().SetActive(true);
    Send(KeyEvent{Key::Back});
    // The open menu lies below the box and must leave the back key alone, so it is still there for
    // the box to take.
    EXPECT_TRUE(Service<Input>().TakeBackKey()) << "which closes the box";
    EXPECT_EQ(Service<Pointers>().HitTest(The("Menu").OnScreen().Center()), &The<Button>("Box"));
}

TEST_F(Controls, ALongDropDownOpensAtItsChoiceAndScrolls)
{
    MakeCanvas(R"({"name": "Channel", "style": "dropDown", "Rect": {"width": 300}})");
    DropDown& channel = The<DropDown>("Channel");
    std::vector<Text> options;
    for (int number = 0; number < 40; ++number)
        options.push_back(Tr("({0})", number));
    channel.SetOptions(options);
    // The choice is made before the menu opens, so the list must begin scrolled to the middle of
    // its 40 entries.
    channel.Select(20);

    Tap("Channel");
    EXPECT_TRUE(IsTextShown("(19)") && IsTextShown("(21)"));
    EXPECT_FALSE(IsTextShown("(39)"));
    const Box menu = The("Menu").OnScreen();
    // The menu has to fit above the lower edge of the canvas without covering its own control.
    EXPECT_GE(menu.min.y, -CanvasHeight / 2);
    EXPECT_FALSE(menu.Overlaps(channel.Area().OnScreen()));

    // Far more than the list is long, so it stops at its end and the lowest entry is the last one,
    // 39.
    Send(WheelEvent{menu.Center(), -100});
    TapAt({0, menu.min.y + 40});
    EXPECT_EQ(channel.Selected(), 39);
}

TEST_F(Controls, TheStickSnapsToTheThumbAndRestsWhenHidden)
{
    MakeCanvas(R"({"name": "Stick", "style": "joystick", "Joystick": {"snapToTouch": true}})");
    const Box home = The("Ring").OnScreen();
    Finger(Kind::Down, {-500, -200});
    // The ring jumps to the finger, so the touch itself gives no direction.
    EXPECT_EQ(Read("Stick"), "0 0");
    Finger(Kind::Move, {-200, 200});
    // The finger has moved by (300, 400), a distance of 500, which makes the unit vector (0.6,
    // 0.8).
    EXPECT_EQ(Read("Stick"), "0.6 0.8");
    // The finger is still down. Hiding must let go of it, or the hero would walk on with nobody
    // steering.
    canvas->SetActive(false);
    EXPECT_EQ(The<Joystick>("Stick").Direction(), Vec2{});
    EXPECT_EQ(The("Ring").OnScreen(), home);
}

TEST_F(Controls, ClipsMoveTellTheirEventsAndLeadOn)
{
    MakeCanvas(R"({"name": "Door", "children": [{"name": "Leaf"}], "Clips": {
        "triggers": {"knock": "open"}, "states": {
        "open": {"tracks": [["rotation", [[0, 0], [1, 90]], "Leaf"]], "events": [[0, "creak"], [1, "bang"]], "next": "glow"},
        "glow": {"events": [[0.5, "pulse"]], "loop": true}}}})");
    Clips& clips = The<Clips>("Door");
    std::vector<std::string> events;
    clips.onEvent.Listen(clips, [&](std::string_view name) { events.emplace_back(name); });
    clips.Trigger("knock");
    RunSeconds(0.5);
    EXPECT_NEAR(canvas->FindNamed("Leaf")->rotation, 45, 0.01);
    EXPECT_NEAR(clips.NormalizedTime(), 0.5, 0.001);
    RunSeconds(1.6);
    // After 2.1 seconds in all: "creak" at 0, "bang" at 1, where "glow" takes over. That clip ends
    // with its event at 0.5 and loops, so it pulses at 1.5 and 2.0.
    EXPECT_THAT(events, ElementsAre("creak", "bang", "pulse", "pulse"));

    LoggedErrors errors;
    clips.Play("slam");
    // An unknown name is logged along with the object's name and does not throw.
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Door: there is no clip \"slam\"")));
}

TEST(Hangul, KeysBecomeSyllables)
{
    // Keys of the Korean two-set layout. A closing consonant moves on when a vowel follows, as
    // "ekfr" and "ekfrl" show; of a double one only the second half moves. A doubled consonant
    // closes a syllable only where Korean has such an ending: "dlTek" keeps it, "dkEk" passes it
    // on. Letters that form no syllable stand alone.
    const std::pair<std::u32string, const char*> cases[]{{U"dkssudgktpdy", "안녕하세요"},
                                                         {U"ekfr", "닭"},
                                                         {U"ekfrl", "달기"},
                                                         {U"dnpq dmltk!", "웹 의사!"},
                                                         {U"Rhc", "꽃"},
                                                         {U"dlTek", "있다"},
                                                         {U"dkEk", "아따"},
                                                         {U"zzz", "ㅋㅋㅋ"},
                                                         {U"bbhk", "ㅠㅠㅘ"},
                                                         {U"kr", "ㅏㄱ"},
                                                         {U"qnpfrrk", "뷁가"},
                                                         {U"rtk", "ㄱ사"}};
    for (const auto& [keys, expected] : cases) {
        HangulComposer composer;
        std::u32string text;
        for (const char32_t key : keys)
            text += composer.Type(key);
        // The last syllable is held back because another key could still change it; without Finish
        // it would be lost.
        EXPECT_EQ(utf8::Encode(text + composer.Finish()), expected);
    }
}

// Starts each test with "hint" in a field that holds 6, tapped so that it has the focus and all
// its text is selected.
struct Typing : WidgetTest {
    Typing()
    {
        MakeCanvas(R"({"name": "Name", "style": "input", "Rect": {"width": 400}, "InputField": {"mostLength": 6}})");
        The<InputField>("Name").SetValue("hint");
        Tap("Name");
    }

    void Type(std::string text) { Send(TextEvent{std::move(text)}); }

    // Sends the press and the release, so that the next press of the same key is a new one.
    void Press(KeyEvent key)
    {
        Send(key);
        Send(KeyEvent{key.key, false});
    }
};

TEST_F(Typing, ReplacesTheSelectionAndKeepsToTheLimit)
{
    Type("a😀b\n😀");
    // The line break becomes a space. An emoji counts as two, so five of six places are taken and
    // the second emoji no longer fits.
    EXPECT_EQ(Read("Name"), "a😀b ");
    Press({Key::Home});
    Press({Key::Right});
    Press({Key::Delete});
    Type("12345");
    // Deleting the emoji leaves three places, so only "123" of the five digits gets in.
    EXPECT_EQ(Read("Name"), "a123b ");
    // Just inside the left edge, which puts the caret before the first letter. Backspace then has
    // nothing to remove.
    TapAt({-190, 0});
    Press({Key::Backspace});
    Press({Key::Delete});
    EXPECT_EQ(Read("Name"), "123b ");
}

TEST_F(Typing, CutsAndPastes)
{
    std::string clipboard;
    world.platform.writeClipboard = [&](const std::string& text) { clipboard = text; };
    world.platform.readClipboard = [&] { return clipboard; };
    Press({Key::End});
    Press({.key = Key::Left, .shift = true});
    Press({.key = Key::X, .control = true});
    Press({Key::Home});
    Press({.key = Key::V, .control = true});
    // The "t" is cut from the end and pasted in front of "hin".
    EXPECT_EQ(Read("Name"), "thin");
}

TEST_F(Typing, AnInputMethodReplacesWhatItComposes)
{
    // An empty composition must not wipe out the selected text, nor, further down, the text just
    // committed.
    Send(TextEvent{"", true});
    EXPECT_EQ(Read("Name"), "hint");
    Send(TextEvent{"に", true});
    Send(TextEvent{"にほん", true});
    Type("日本");
    Send(TextEvent{"", true});
    EXPECT_EQ(Read("Name"), "日本");
}

TEST_F(Typing, KoreanNeedsNoInputMethod)
{
    Press({Key::Hangul});
    Type("gksrmfr");
    Press({Key::Backspace});
    // The last key had joined the final consonant. Backspace takes back only that letter, not the
    // syllable.
    EXPECT_EQ(Read("Name"), "한글");
    Send(KeyEvent{Key::Shift});
    // A space while Shift is down switches back to Latin letters and is not typed itself.
    Type(" ");
    Type("GO");
    EXPECT_EQ(Read("Name"), "한글GO");

    Press({Key::Hangul});
    Type("rkskekfk");
    // Four of six places are taken, so two more syllables fit and the other two are dropped.
    EXPECT_EQ(Read("Name"), "한글GO가나");
}

TEST_F(Typing, EnterSubmitsAndTheBackKeyOnlyEndsTyping)
{
    InputField& field = The<InputField>("Name");
    std::string sent;
    field.onSubmit.Listen(field, [&](const std::string& text) { sent = text; });
    Type("hi");
    Press({Key::Enter});
    EXPECT_EQ(sent, "hi");

    Send(KeyEvent{Key::Back});
    // The field has used up the key to end typing, so the game must not also act on it, for
    // example by closing a window.
    EXPECT_FALSE(Service<Input>().TakeBackKey());
    EXPECT_FALSE(field.IsFocused());

    Send(KeyEvent{Key::Back, false});
    field.SetValue("");
    field.Focus();
    Send(KeyEvent{Key::Back});
    EXPECT_TRUE(Service<Input>().TakeBackKey()) << "an empty field has nothing to keep";
    EXPECT_FALSE(field.IsFocused());

    field.Focus();
    canvas->Destroy();
    // A field destroyed while focused must give up the typing area too.
    EXPECT_FALSE(Service<Input>().typingArea);
}

} // namespace
