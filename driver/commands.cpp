/*
 * Carries out the driver's text commands, one line at a time, on a running game, its platform and
 * the services it talks to. Driver::Do looks up the first word in the table Commands and hands the
 * remaining words to that entry's action, which takes them one after another. The action's answer
 * is returned, or "ok" where it has none. What goes wrong is thrown as a CommandError with a text
 * for whoever wrote the script. The same table yields the help, so a command is described where it
 * is defined.
 */
#include "driver/commands.h"

#include "driver/script.h"
#include "engine/base/numbers.h"
#include "engine/draw/screen.h"
#include "engine/record/json.h"
#include "engine/store/files.h"
#include "game/account/publisher_settings.h"
#include "game/core/localized_manager.h"
#include "game/ui/ui_manager.h"

namespace driver {
namespace {

// The limit has to be taken off the end before Rest takes all that is left. "until Ready 20" waits
// up to 20 seconds for "Ready"; a text that itself ends in a number must be quoted, or the number
// is taken for the limit. On failure the error lists what is on screen.
void WaitForText(Driver& driver, Words& words)
{
    const double limit = words.TakeTrailingNumber().value_or(UsualPatience);
    const std::string text = words.Rest();
    if (!driver.RunUntil([&] { return IsTextShown(text); }, limit))
        throw CommandError("\"{}\" did not show within {} s; the screen has:\n{}", text, limit, VisibleTree());
}

void Pause(Driver& driver, Words& words)
{
    const Ticks length = ToTicks(words.Number());
    driver.Game().SetPaused(true);
    // Whole frames only: the division drops what is left of a last one.
    driver.RunFrames(length / FrameTicks);
    // The game may quit while it is minimised, and then there is none to wake.
    if (!driver.HasQuit())
        driver.Game().SetPaused(false);
}

/// The calendar moves on while the game's own clock stands still, and only on waking does the game hear of it.
void Suspend(Driver& driver, Words& words)
{
    World& game = driver.Game();
    // Moved before the pause, so that the new time is there when the game wakes. No frame runs
    // between pausing and waking, which is why the game's own clock stands still. Saturate keeps a
    // number too large for an int within its range.
    game.platform.utcAtStart += std::chrono::seconds(Saturate<int>(words.Number()));
    game.SetPaused(true);
    game.SetPaused(false);
}

void CutSockets(Driver& driver, Words& words)
{
    // Cutting nothing is an error, so that a script with a wrong path does not go on as if the
    // connection had broken.
    if (driver.Line().Cut(words.AreLeft() ? words.Next() : "") == 0)
        throw CommandError("no such socket is open");
}

void Close(Driver& driver, Words&)
{
    driver.Game().RequestClose();
    // The request may take effect at once, so that is asked first; otherwise frames are run until
    // the game has quit or the usual patience is over.
    if (!driver.HasQuit() && !driver.RunUntil([&] { return driver.HasQuit(); }, UsualPatience))
        throw CommandError("the game did not quit");
}

void ResizeWindow(Driver& driver, Words& words)
{
    Screen& screen = driver.Game().Get<Screen>();
    screen.windowWidth = Saturate<int>(words.Number());
    screen.windowHeight = Saturate<int>(words.Number());
    // One frame is run, so that the next command already meets the new size.
    driver.RunFrames(1);
}

void ShowWindows(Driver& driver, Words& words)
{
    // Called for its effect alone, before the manager's instance is used.
    driver.Game();
    game::UIManager::Instance()->SetUICameraActive(words.IsOn());
}

void SetClock(Driver& driver, Words& words)
{
    const std::string text = words.Rest();
    const std::optional<backend::ServerTime> time = backend::ParseTime(text);
    // Checked before anything is set, so a mistyped time leaves the server's clock as it was.
    if (!time)
        throw CommandError("\"{}\" is not a time like 2026-01-02T23:59:50", text);
    driver.services.SetTime(*time);
}

void SetSeed(Driver& driver, Words& words)
{
    // The game gets the seed when it next starts, the services at once. Both use the same number,
    // already brought into range.
    driver.platform.seed = Saturate<uint64_t>(words.Number());
    driver.services.Seed(driver.platform.seed);
}

void ImportPlayer(Driver& driver, Words& words)
{
    const std::string file = words.Rest();
    const std::optional<std::string> player = ReadFile(file);
    if (!player)
        throw CommandError("{} cannot be read", file);
    driver.services.ImportPlayer(*player, file);
}

void ExportPlayer(Driver& driver, Words& words)
{
    const std::string file = words.Rest();
    // A relative name is resolved against the working directory.
    if (!WriteFileAtomically(std::filesystem::absolute(file), driver.services.ExportPlayer()))
        throw CommandError("{} cannot be written", file);
}

// The kind is a template argument, so each kind becomes a plain function that fits into the
// command table. The order of reading is the order in the usage texts: path, then seconds or code,
// then times. "delay login 2 3" gives the path "login", 2 seconds and 3 times.
template <backend::Fault::Kind kind>
void Inject(Driver& driver, Words& words)
{
    backend::Fault fault{.kind = kind, .path = words.Next()};
    if (kind == backend::Fault::Delay)
        fault.seconds = words.Number();
    if (kind == backend::Fault::Refuse)
        fault.code = words.Next();
    // Without this word, the fault keeps its own default number of times.
    if (words.AreLeft())
        fault.times = static_cast<int>(words.Number());
    driver.services.Inject(std::move(fault));
}

// Takes the whole rest of the line as JSON, so nothing else can follow it in a command.
template <class Record>
void Overwrite(Record& record, Words& words)
{
    ReadJsonStrictly(words.Rest(), Value::Of(record), "the command");
}

void SetFacts(Driver& driver, Words& words)
{
    // This is the driver's platform and not the running game's, which Suspend changes; it counts
    // from the next start.
    Overwrite(driver.platform.facts, words);
}

void Announce(Driver& driver, Words& words)
{
    const std::string channel = words.Next();
    // Any other word is passed on as the name of a chat channel. Only "phones" becomes a push
    // notification, sent to the topic from the shipped settings.
    if (channel != "phones")
        return driver.services.Announce(channel, words.Rest());
    driver.Game();
    driver.services.Push({game::PublisherSettings::Shipped().pushTopic, game::Notification{"Gateward", words.Rest()}});
}

void SetSwitches(Driver& driver, Words& words)
{
    // The words are parsed inside the callback, directly into the switches that the services hand
    // over.
    driver.services.Change([&](backend::Switches& switches) { Overwrite(switches, words); });
}

void SetLanguage(Driver& driver, Words& words)
{
    const std::string name = words.Next();
    const std::optional<game::Language> language = FromName<game::Language>(name);
    // An unknown name is refused before the game is touched, and the error lists the names that
    // are valid.
    if (!language)
        throw CommandError("\"{}\" is none of {}", name, EnumNames(game::Language{}));
    driver.Game();
    game::LocalizedManager::Instance()->ChangeGameLanguage(*language);
    // Lets the game run a frame in the new language before the next command looks at the screen.
    driver.RunFrames(1);
}

struct Command {
    // Accepts functions and lambdas of two sorts. One that returns nothing is wrapped so that it
    // answers "ok" after it has run; any other must return something that converts to a string,
    // which becomes the answer.
    Command(std::string_view usage, std::string_view meaning, auto action) : usage(usage), meaning(meaning)
    {
        if constexpr (std::is_void_v<std::invoke_result_t<decltype(action), Driver&, Words&>>)
            run = [action](Driver& driver, Words& words) { return action(driver, words), "ok"; };
        else
            run = action;
    }

    // The usage up to its first space: "tap PATH" gives "tap". Where there is no space, as in
    // "close", find returns npos and the whole usage is the name.
    std::string_view Name() const { return usage.substr(0, usage.find(' ')); }

    // Only views, so the texts must outlive the command; the table uses literals.
    std::string_view usage;
    std::string_view meaning;
    std::function<std::string(Driver&, Words&)> run;
};

// The first word of each usage is what a script types. Names must differ, because the search takes
// the first match. An action has to consume all the words its usage promises, or Do reports the
// rest as too much.
const Command Commands[] = {
    {"run SECONDS", "lets game time pass", [](Driver& d, Words& w) { d.Game(), d.RunSeconds(w.Number()); }},
    {"until TEXT [LIMIT]", "runs until a visible label shows the text; quote one that ends in a number", WaitForText},
    {"go SCENE", "past title, notices and, unless it is StoryScene, the prologue, into that scene: BattleScene", Go},
    {"return", "to the scene that the last go has left, or to the town", Return},
    {"tap PATH", "paths name what is on screen: Shop/Row[3]/Buy, or just Buy where that is clear", Tap},
    {"hold PATH SECONDS", "presses for so long", Hold},
    {"drag PATH X Y", "drags by so many canvas units, y up", Drag},
    {"stick X Y", "holds the stick that way until the next; 0 0 lets go", Stick},
    {"type PATH TEXT", "replaces what an input field holds", Type},
    {"key NAME [SECONDS]", "back, enter, tab, backspace, f2, left, right, up, down, space, q or a digit", PressKey},
    {"read PATH", "a widget's text or state", [](Driver& d, Words& w) { return StateOf(Named(d, w)); }},
    {"tree [PATH]", "what is on screen", Tree},
    {"flaws",
     "what is cut off, below size 20, still a \"{0}\", untranslated, covered by its like or outside its panel; or none",
     ListFlaws},
    {"fighters [NAME]",
     "position, HP, state, animation and skills of all, or of those whose name begins so: Avatar:Ann", ListFighters},
    {"end SKILL", "ends that lasting skill of the hero, and no other: speed", EndSkill},
    {"dashes on|off", "the hero dashes whenever he can, whoever steers him", LetHimDash},
    {"aggro on|off", "all monsters chase the hero, and none gives up", LureAllMonsters},
    {"marks on|off", "outlines in pictures where the hero has just struck", DrawDebugMarks},
    {"halt", "the supply raid's cart halts, and a second later begins its way anew", HaltCart},
    {"routines", "what runs, and what it waits for", ListRoutines},
    {"shot FILE.png", "takes a picture", [](Driver& d, Words& w) { d.Game().Get<Screen>().SavePicture(w.Rest()); }},
    {"windows on|off", "shows all that lies over the world, or hides it from pictures and taps", ShowWindows},
    {"window WIDTH HEIGHT", "resizes it, in pixels, until the next start", ResizeWindow},
    {"pause SECONDS", "minimises the game for so long", Pause},
    {"suspend SECONDS", "the computer sleeps for so long, without warning the game", Suspend},
    {"close", "the window's close button; runs until the game has quit", Close},
    {"restart [SECONDS]", "ends the game as a crash would, if it runs, and starts it again so much later",
     [](Driver& d, Words& w) { d.Restart(std::chrono::seconds(w.AreLeft() ? Saturate<int>(w.Number()) : 0)); }},
    {"kill", "ends the game as a crash would; it stays away until restart", [](Driver& d, Words&) { d.Kill(); }},
    {"client NAME", "takes up that player, a new one with this nickname at first; all are stepped together",
     [](Driver& d, Words& w) { d.TakeUp(w.Next()); }},
    {"background", "minimises the game until foreground, while others are played",
     [](Driver& d, Words&) { d.Game().SetPaused(true); }},
    {"foreground", "brings it back", [](Driver& d, Words&) { d.Game().SetPaused(false); }},
    {"lag SECONDS", "what this player's sockets carry takes so long, each way",
     [](Driver& d, Words& w) { d.Line().lag = ToTicks(w.Number()); }},
    {"cut [PATH]", "breaks this player's open sockets, or those whose path contains this", CutSockets},
    {"seed NUMBER", "for the next start, and for the server's draws", SetSeed},
    {"player FILE", "the next to sign in becomes this saved player: tests/players/veteran.json", ImportPlayer},
    {"export FILE", "writes such a file, with what the server has of the last to sign in", ExportPlayer},
    {"device JSON", R"(for the next start: {"system": "android", "language": "ja_JP"})", SetFacts},
    {"language NAME", "the player's choice, from now on: Korean, English, Japanese or ChineseTraditional", SetLanguage},
    {"server JSON", R"(turns the services' switches: {"maintenance": true})", SetSwitches},
    {"announce CHANNEL TEXT", "an operator writes into the chat: notice, world or town-1; or to all phones: phones",
     Announce},
    {"clock TIME", "sets the server's: 2026-01-02T23:59:50", SetClock},
    {"fail REQUEST [TIMES]", "the next request whose path contains this never arrives; -1 times is always",
     Inject<backend::Fault::Fail>},
    {"lose REQUEST [TIMES]", "it takes effect, but its reply is lost", Inject<backend::Fault::LoseReply>},
    {"delay REQUEST SECONDS [TIMES]", "its reply is late", Inject<backend::Fault::Delay>},
    {"refuse REQUEST CODE [TIMES]", "it is answered with that error code", Inject<backend::Fault::Refuse>},
    {"mend", "ends all of these mishaps", [](Driver& d, Words&) { d.services.ClearFaults(); }},
    {"help", "this list", [](Driver&, Words&) { return Driver::Help(); }},
};

} // namespace

std::string Driver::Do(std::string_view line)
{
    Words words(line);
    const std::string name = words.Next();
    const auto command = std::ranges::find(Commands, name, &Command::Name);
    if (command == std::end(Commands))
        throw CommandError("there is no command \"{}\"; try help", name);
    std::string answer = command->run(*this, words);
    // How many words an action needs is known only after it has run, so leftovers are found here.
    // By then the command has taken effect, even though an error is reported.
    if (words.AreLeft())
        throw CommandError("\"{}\" is too much for: {}", words.Rest(), command->usage);
    return answer;
}

// Usages are padded to 31 columns so that the meanings line up. The longest, that of delay, has 29
// characters; one beyond 31 would not be cut but would push its meaning to the right.
std::string Driver::Help()
{
    std::string help;
    for (const Command& command : Commands)
        help += fmt::format("{:<31}{}\n", command.usage, command.meaning);
    return help + std::string(ScriptHelp);
}

} // namespace driver
