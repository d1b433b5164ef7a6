// Walks the tours of tests/tour, which pass every window, page, tab and scene, and reads each stop in all languages.
// With TOUR_PICTURES=FOLDER it also takes their pictures.

#include "driver/words.h"
#include "engine/widget/scroll_view.h"
#include "engine/widget/toggle.h"
#include "game/core/event_bus.h"
#include "game/core/localized_manager.h"
#include "game/core/plain_text.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/side_menu.h"
#include "game/startup/boot.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"

#include <fmt/ranges.h>

#include <fstream>
#include <set>
#include <sstream>

using namespace game;

namespace {

// Relative, so the tests must be started in the directory that holds the tests folder.
constexpr const char* Folder = "tests/tour";
// Given to a window after a tap, a key or its arrival, so that it is not read while still moving.
constexpr double SettleSeconds = 0.4;
/// A whole raid fits into it.
constexpr double Patience = 300;
// How long Await lets the game run between two looks at the screen.
constexpr double GlanceSeconds = 0.1;
/// A longer list is read in so many leaps.
constexpr int MostLeaps = 30;
constexpr Language Languages[] = {Language::English, Language::Japanese, Language::ChineseTraditional,
                                  Language::Korean};

// The values are the signs themselves, so that a line's first character can be cast to a player.
enum class Player : char { Beginner = '-', Late = '+' };

/// A line of a tour: "+ PopupBook second page: tap Next; run 1". The driver's commands lead to the scene or object that
/// the first word names. A sign keeps the line to one of the players; without a name it is only a stretch of the way.
struct Stop {
    // The example above gives Late, the name "PopupBook second page" and the commands "tap Next"
    // and "run 1". A line that starts with its colon has an empty name. The colon is required,
    // because without it the whole line would serve as both name and command.
    explicit Stop(std::string_view line)
    {
        if (line.starts_with('+') || line.starts_with('-')) {
            onlyFor = static_cast<Player>(line.front());
            line.remove_prefix(1);
        }
        name = GameUtil::Trim(line.substr(0, line.find(':')));
        std::istringstream commands{std::string(line.substr(line.find(':') + 1))};
        for (std::string command; std::getline(commands, command, ';');)
            way.emplace_back(GameUtil::Trim(command));
    }

    // The words after the first only tell stops in the same window apart: "PopupBook second page"
    // looks for PopupBook.
    std::string Sight() const { return name.substr(0, name.find(' ')); }

    // Empty when both players make this stop.
    std::optional<Player> onlyFor;
    std::string name;
    std::vector<std::string> way;
};

std::vector<std::string> AllTours()
{
    // A directory is listed in no fixed order, so the set sorts the names and keeps the order of
    // the tests stable.
    std::set<std::string> tours;
    for (const auto& file : std::filesystem::directory_iterator(Folder))
        tours.insert(file.path().stem());
    return {tours.begin(), tours.end()};
}

// Blank lines and those starting with # are passed over. A file that cannot be opened gives no
// stops.
std::vector<Stop> StopsOf(const std::string& tour)
{
    std::vector<Stop> stops;
    std::ifstream file(fmt::format("{}/{}.tour", Folder, tour));
    for (std::string line; std::getline(file, line);)
        if (!line.empty() && !line.starts_with('#'))
            stops.emplace_back(line);
    return stops;
}

bool IsInSight(const std::string& sight)
{
    // Names of scenes come first and are compared with the current scene; any other name is looked
    // for as an object, where the exception simply means "not there".
    if (const std::optional<SceneType> scene = FromName<SceneType>(sight))
        return SceneMoveManager::Instance()->currentSceneType == *scene;
    try {
        FindOnScreen(sight);
        return true;
    } catch (const InspectError&) {
        return false;
    }
}

struct ReadingTest : DrivenTest {
    ReadingTest() : DrivenTest(game::Boot) {}

    /// Fails on each flaw of what is on the screen, also further down its lists. A language takes a frame.
    void Read(const std::string& place, const std::function<void(Language)>& alsoDo = {})
    {
        // Only lists that can scroll are kept. They are held as Ref because changing the language
        // may rebuild the window, and a list that is gone is then skipped.
        std::vector<Ref<ScrollView>> lists;
        for (const Reachable& widget : AllReachable())
            if (ScrollView* list = widget.object.Get<ScrollView>(); list && list->MostOffset() != Vec2{})
                lists.emplace_back(*list);

        // Put back at the end, so that the commands of the next stop find the language they
        // started with.
        const Language chosen = LocalizedManager::Instance()->CurLanguage();
        for (const Language language : Languages) {
            Do(fmt::format("language {}", NameOf(language)));
            // Called before the lists are scrolled, so a picture shows the window as the player
            // would find it.
            if (alsoDo)
                alsoDo(language);
            const std::string where = fmt::format("{}, {}", place, NameOf(language));
            NoteFlaws(where);
            for (const Ref<ScrollView>& list : lists)
                if (list)
                    ReadThrough(*list, where);
        }
        LocalizedManager::Instance()->ChangeGameLanguage(chosen);
    }

private:
    void ReadThrough(ScrollView& list, const std::string& where)
    {
        const Vec2 start = list.Offset();
        const Vec2 window = list.Owner().Get<Rect>()->Bounds().Size();
        // How many windows' worth of travel the list has, along the longer way. With 1000 to
        // scroll in a window of 400 that is 2.5, which makes 3 leaps and stops at 0, 333, 667 and
        // 1000. No leap exceeds a window, so no row is missed until MostLeaps sets the limit. The
        // added 1 also keeps the division below from being by zero.
        const float pages = std::max(list.MostOffset().x / window.x, list.MostOffset().y / window.y);
        const int leaps = std::min(static_cast<int>(pages) + 1, MostLeaps);
        for (int leap = 0; leap <= leaps; ++leap) {
            list.ScrollTo(list.MostOffset() * (static_cast<float>(leap) / leaps));
            NoteFlaws(where);
        }
        // The next language, and the commands after it, expect the list where it was.
        list.ScrollTo(start);
    }

    void NoteFlaws(const std::string& where)
    {
        // The key leaves out the place and the language, so a flaw that recurs at many stops is
        // reported once, where it was first met.
        for (const auto& [path, complaint] : Flaws())
            if (known.insert(path + complaint).second)
                ADD_FAILURE() << fmt::format("{}: {} is {}", where, path, complaint);
    }

    std::set<std::string> known;
};

using Walk = std::tuple<std::string, Player>;

// Names both the test and its pictures. GoogleTest allows only letters, digits and underscores
// there, so the tours' file names must keep to these.
std::string TitleOf(const Walk& walk)
{
    return std::get<0>(walk) + (std::get<1>(walk) == Player::Late ? "_late" : "_beginner");
}

struct Tour : ReadingTest, testing::WithParamInterface<Walk> {
    /// Beside the driver's commands there is "for 9 tap Row[{}]", which counts from 1 and reads the screen each time.
    void Step(const std::string& command)
    {
        driver::Words words(command);
        const std::string verb = words.Next();
        if (verb != "for") {
            Do(command);
            // Other commands, such as "run", do their own waiting and get no extra time.
            return RunSeconds(verb == "tap" || verb == "key" ? SettleSeconds : 0);
        }
        const double times = words.Number();
        const std::string repeated = words.Rest();
        // "for 9 tap Row[{}]" becomes "tap Row[1]" up to "tap Row[9]". Each goes through Step
        // again, so it gets its time to settle, and is then read under its own text.
        for (int count = 1; count <= times; ++count) {
            const std::string step = fmt::format(fmt::runtime(repeated), count);
            Step(step);
            Read(step);
        }
    }

    void Await(const std::string& sight)
    {
        // What is already there needs no time to settle; the commands before have waited for it.
        if (IsInSight(sight))
            return;
        for (double waited = 0; !IsInSight(sight); waited += GlanceSeconds) {
            if (waited > Patience)
                throw driver::CommandError("{} never came; the screen has:\n{}", sight, VisibleTree());
            RunSeconds(GlanceSeconds);
        }
        RunSeconds(SettleSeconds);
    }

    void Visit(const Stop& stop)
    {
        for (const std::string& command : stop.way)
            Step(command);
        if (stop.name.empty())
            return;
        Await(stop.Sight());
        // Set at every stop, because the way there may have changed the window, and flaws depend
        // on its size.
        Do("window 1280 720");
        NoteTabs();
        // Counted before reading, since the pictures carry the number. Two digits keep their files
        // in the order of the tour.
        ++stopsVisited;
        Read(stop.name, [&](Language language) {
            if (const char* folder = std::getenv("TOUR_PICTURES"))
                Do(fmt::format("shot {}/{} {:02} {} {}.png", folder, TitleOf(GetParam()), stopsVisited, stop.name,
                               NameOf(language)));
        });
    }

    // A tab that is seen but closed enters the map as false, and once seen open it stays true.
    // That is what lets the test name the tabs nobody opened.
    void NoteTabs()
    {
        for (const Reachable& widget : AllReachable())
            if (const Toggle* tab = widget.object.Get<Toggle>(); tab && widget.object.Parent()->name == "Tabs")
                wasTabOpen[widget.object.Path()] |= tab->IsOn();
    }

    int stopsVisited = 0;
    std::map<std::string, bool> wasTabOpen;
};

TEST_P(Tour, EveryLabelCanBeRead)
{
    const auto& [tour, player] = GetParam();
    for (const Stop& stop : StopsOf(tour)) {
        try {
            // A stop without a sign takes the player at hand as its own and so is always visited.
            if (stop.onlyFor.value_or(player) == player)
                Visit(stop);
        } catch (const std::runtime_error& error) {
            // Ends the test at once, since each stop starts from where the one before it left the
            // game.
            FAIL() << "lost on the way to \"" << stop.name << "\": " << error.what();
        }
    }
    // Only the late player has to open every tab.
    for (const auto& [tab, wasOpen] : wasTabOpen)
        EXPECT_TRUE(wasOpen || player == Player::Beginner) << "the tour passes by " << tab;
}

INSTANTIATE_TEST_SUITE_P(All, Tour,
                         testing::Combine(testing::ValuesIn(AllTours()),
                                          testing::Values(Player::Beginner, Player::Late)),
                         [](const auto& info) { return TitleOf(info.param); });

TEST_F(ReadingTest, EveryMissionFitsTheTutorialsStrip)
{
    Do("go BattleScene");
    std::set<std::string> tasks;
    for (DBData::Tutorial& mission : DataManager::Instance()->tutorials) {
        // Each mission is read while it is the open one, then marked as achieved and published, so
        // that the strip shows it as complete and moves on.
        Read("mission " + mission.code);
        mission.isAchieve = true;
        Publish(List::Tutorial, true);
        if (IsInSight("CompleteBtn"))
            tasks.insert(Do("read CompleteBtn/Task"));
    }
    // A set, so a strip that never changed would count as one task and fail here.
    EXPECT_GT(tasks.size(), 30);
}

TEST(Tours, PassEveryWindowPageAndScene)
{
    // No scene, a blocker that shows nothing, a banner that only the gallery raises, and two kinds without a layout.
    std::set<std::string> seen{"None", "CanvasDisableClick", "PopupSystemAlarm", "PopupLogin", "BuffItem"};
    for (const std::string& tour : AllTours())
        for (const Stop& stop : StopsOf(tour))
            seen.insert(stop.Sight());

    // Compares the tour files with the enums, without walking. A new window, scene or side page
    // fails here until some tour stops at it, the side pages under names such as "SidePage" plus
    // their own.
    for (const auto& [prefix, names] : {std::pair{"", EnumNames(UIType{})}, std::pair{"", EnumNames(SceneType{})},
                                        std::pair{"SidePage", EnumNames(SidePage{})}})
        for (const std::string_view name : SplitNames(names))
            EXPECT_TRUE(seen.contains(prefix + std::string(name))) << "no tour stops at " << prefix << name;
}

} // namespace
