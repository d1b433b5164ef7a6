/*
 * Checks scene changes, asset loading, object pools, monster placing, sound and room objects in a
 * small test world. The fixture swaps the scene factory for one that makes noting scenes, and
 * these share one list of notes with the callbacks the tests hand out. A test drives a manager,
 * lets frames or seconds pass, and compares the list or the manager's state with what it expects.
 * The order of the notes therefore matters as much as their content. Managers are fetched through
 * Instance(), which may create them, so the world has to exist first.
 */
#include "engine/app/input.h"
#include "engine/draw/screen.h"
#include "game/battle/monster_places.h"
#include "game/battle/room_objects.h"
#include "game/core/asset_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/load_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/support/log_of.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A scene that does nothing but write down the calls it gets. It keeps a reference to the
// fixture's list, so the notes of several scenes mix in the order in which they happened.
struct NotingScene : SceneBase {
    NotingScene(SceneType type, std::vector<std::string>& notes) : type(type), notes(notes) { Note("made"); }

    void Note(std::string_view what) { notes.push_back(fmt::format("{} {}", NameOf(type), what)); }
    void Enter(const SceneArgs& args) override
    {
        Note("entered from " + args.from.value_or("nowhere"));
        // Gives every visit a routine that outlasts a quick change of scene. A note that it
        // lingered after the scene was left would show that Terminate did not end the visit's
        // routines.
        CallLater("linger", 1, [this] { Note("lingered"); });
    }
    void LoadingProcess() override {}
    void Terminate() override { Note("left"); }
    void EscapeEvent() override { Note("escaped"); }

    SceneType type;
    std::vector<std::string>& notes;
};

struct ScenesTest : WorldTest {
    ScenesTest()
    {
        // Replaces the factory before the first move. It notes "made" for each call, which is how
        // the tests tell a new state from one taken out of the cache.
        scenes.createScene = [this](SceneType type) { return std::make_unique<NotingScene>(type, notes); };
        // All three share the position (9, 9), so an object that turns up elsewhere was placed by
        // code and not by its template.
        for (const std::string name : {"Bat", "Rat", "Park"})
            Service<Assets>().AddFile(name + ".json", R"({"position": [9, 9]})");
    }

    // Empties the list as it returns it, so each expectation covers just what happened since the
    // previous call.
    std::vector<std::string> Notes() { return std::exchange(notes, {}); }
    // The note is copied into the callback because it is called long after this function has
    // returned.
    std::function<void()> Noting(std::string note)
    {
        return [this, note] { notes.push_back(note); };
    }

    // Both the press and the release are queued before the one frame runs, so a whole key press
    // takes exactly one frame. The loading tests rely on that.
    void PressBack()
    {
        Service<Input>().Push(KeyEvent{Key::Back});
        Service<Input>().Push(KeyEvent{.key = Key::Back, .down = false});
        RunFrames(1);
    }

    // Reads the positions through the loans, so every loan has to be live here.
    static std::vector<Vec2> PlacesOf(const std::vector<Loan>& loans)
    {
        std::vector<Vec2> places;
        for (const Loan& loan : loans)
            places.push_back(loan->position);
        return places;
    }

    std::vector<std::string> notes;
    // These references are taken once for the whole test and are still used after scenes have been
    // loaded, so the managers behind them must outlast a scene.
    SceneMoveManager& scenes = *SceneMoveManager::Instance();
    LoadManager& loader = *LoadManager::Instance();
    PoolyManager& pools = *PoolyManager::Instance();
};

// A manager that lives as long as its scene. While it is being created it asks for the instance,
// which must already be itself and not null or a second one.
struct SceneKeeper : BelongSingletons<SceneKeeper> {
    void OnCreated() override { sawItself = Instance() == this; }
    bool sawItself = false;
};

TEST_F(ScenesTest, AManagerOfTheSceneEndsWithItAndOneOfTheRunWithTheWorld)
{
    // A Ref turns false when its object dies, so it can be tested after the scene change, where a
    // plain pointer would dangle.
    const Ref<SceneKeeper> first = SceneKeeper::Instance();
    EXPECT_TRUE(first->sawItself);
    EXPECT_EQ(first->Owner().name, "(singleton) SceneKeeper");

    Service<Scene>().Load("Park");
    EXPECT_FALSE(first);
    // Existing() looks without creating. Instance() here would make a new keeper and hide that the
    // old one is gone.
    EXPECT_EQ(SceneKeeper::Existing(), nullptr);
    // A keeper placed by hand is adopted: the next Instance() returns it and does not add another
    // beside it.
    SceneKeeper& placed = Object::Create("Camera").Add<SceneKeeper>();
    EXPECT_EQ(SceneKeeper::Instance(), &placed);
    EXPECT_EQ(SceneMoveManager::Instance(), &scenes);
}

TEST_F(ScenesTest, TheLogTellsOnRequestWhereAManagerComesFrom)
{
    SceneKeeper::debugThis = true;
    // The switch is static and would stay on for later tests, so the guard turns it off even if
    // this one leaves early.
    const ScopeGuard asUsual([] { SceneKeeper::debugThis = false; });
    const std::string log = LogOf([] {
        for (int access = 0; access < 2; ++access)
            SceneKeeper::Instance();
        // Ends the keeper that was made on demand, so that the last access meets the one placed on
        // the camera and reports it as found.
        Service<Scene>().Load("Park");
        Object::Create("Camera").Add<SceneKeeper>();
        SceneKeeper::Instance();
    });
    EXPECT_THAT(log, testing::ContainsRegex("SceneKeeper was made\n.*SceneKeeper was found in the scene\n$"));
}

// Uses no fixture, so no world exists to hold a manager. The answer is then null and not a new
// object.
TEST(Singletons, ThereIsNoneWithoutAWorld)
{
    EXPECT_EQ(GameManager::Instance(), nullptr);
}

TEST_F(ScenesTest, StatesAreKeptUntilTheCacheIsClearedAndTheirRoutinesEndWithTheVisit)
{
    scenes.Move(SceneType::TownScene, {.from = "title"});
    EXPECT_TRUE(UIManager::Instance()->IsLoadingScreen());
    // A move to the scene that is already current leaves no trace: the list has no second
    // "entered" before "TownScene left". The later return to the town enters it without "made",
    // since its state was kept.
    scenes.Move(SceneType::TownScene);
    scenes.Move(SceneType::BattleScene);
    scenes.Move(SceneType::TownScene);
    EXPECT_THAT(Notes(),
                ElementsAre("TownScene made", "TownScene entered from title", "TownScene left", "BattleScene made",
                            "BattleScene entered from nowhere", "BattleScene left", "TownScene entered from nowhere"));
    // Leaves the current scene and drops the kept states, which is why the battle scene is made a
    // second time below.
    scenes.ClearScene();
    scenes.Move(SceneType::BattleScene);
    // Two seconds are more than the one second of the routine. Just the battle scene lingers,
    // although the town was entered twice and had its routines started too.
    RunSeconds(2);
    EXPECT_THAT(Notes(), ElementsAre("TownScene left", "BattleScene made", "BattleScene entered from nowhere",
                                     "BattleScene lingered"));
}

TEST_F(ScenesTest, TheBackStackLeadsBackAndThenToTheTown)
{
    scenes.Move(SceneType::BattleScene, {.from = "title"});
    // The push remembers the scene being left, the battle, together with the arguments and options
    // of this move. The later pop therefore enters the battle "from main" and without a loading
    // screen.
    scenes.Move(SceneType::MimicScene, {.from = "main"}, {.isLoading = false, .isPush = true});
    scenes.Move(SceneType::ForceScene);
    // Closes the screen of the earlier moves, so that one seen after the pop could come from the
    // pop alone.
    UIManager::Instance()->CloseLoading();
    // A popup still registered must not survive the change of scene, hence the count of 0 below.
    UIManager::Instance()->RegisterStackUI(Object::Create("Popup"));
    scenes.PopScene();
    EXPECT_EQ(notes.back(), "BattleScene entered from main");
    EXPECT_FALSE(UIManager::Instance()->IsLoadingScreen()) << "which the move to the scene did without, too";
    EXPECT_EQ(UIManager::Instance()->StackUICount(), 0);

    scenes.PushScene({});
    // With nothing left on the stack a pop goes to the town, with the usual loading screen and no
    // origin.
    scenes.ClearStack();
    scenes.PopScene();
    EXPECT_EQ(notes.back(), "TownScene entered from nowhere");
    EXPECT_TRUE(UIManager::Instance()->IsLoadingScreen());

    Notes();
    // Pushes the current scene, so the pop leads from the town to the town. Unlike a plain move to
    // the current scene, it does leave and enter again.
    scenes.PushScene({.from = "main"});
    scenes.PopScene();
    EXPECT_THAT(Notes(), ElementsAre("TownScene left", "TownScene entered from main"));
}

TEST_F(ScenesTest, TheBackKeyIsDeadWhileLoading)
{
    scenes.Move(SceneType::TownScene);
    Notes();
    PressBack();
    UIManager::Instance()->CloseLoading();
    // An entry without a kind or name is enough to put the loader to work, with the loading screen
    // already closed. The second press is thus blocked by the loader alone.
    loader.AddLoadAsset({AssetType::None});
    loader.AssetLoadStart(false);
    PressBack();
    EXPECT_THAT(Notes(), IsEmpty());
    // By now the run is over, and the same key reaches the scene.
    PressBack();
    EXPECT_THAT(Notes(), ElementsAre("TownScene escaped"));
}

TEST_F(ScenesTest, ARunLoadsInOrderTakesLateEntriesAndEndsAMomentLater)
{
    loader.AddLoadAsset({AssetType::Table, "MapInfoData"});
    // The callback of this entry adds another one while the run is going on. The run has to take
    // it in before it ends, so "park" follows "bat".
    loader.AddLoadAsset({AssetType::Monster, "Bat", false, [&] {
                             notes.push_back("bat");
                             loader.AddLoadAsset({AssetType::Scene, "Park", false, Noting("park")});
                         }});
    // An entry without a name is passed over and its callback is not called: "nameless" is missing
    // from the notes.
    loader.AddLoadAsset({AssetType::Monster, "", false, Noting("nameless")});
    loader.loadingEndCallBack = Noting("end");
    loader.AssetLoadStart(false);
    ASSERT_TRUE(RunUntil([&] { return !loader.IsLoadProgress(); }));

    EXPECT_TRUE(LoadManager::IsActiveScene("Park"));
    EXPECT_TRUE(AssetManager::Instance()->GetAssetInfo<Template>("Bat"));
    // Progress is already over here, but the end is announced later: 17 frames bring nothing and
    // the 18th brings "end".
    RunFrames(17);
    EXPECT_THAT(notes, ElementsAre("bat", "park"));
    RunFrames(1);
    EXPECT_EQ(notes.back(), "end");
}

TEST_F(ScenesTest, BadEntriesAreSkippedAndASecondRunJoinsTheFirst)
{
    const LoggedErrors errors;
    loader.AddLoadAsset({AssetType::UI, "PopupNonsense"});
    loader.AddLoadAsset({AssetType::Object, "Unicorn"});
    // The same missing file is asked for twice but logged once, because the failed asset stays
    // listed, as the last line of the test confirms.
    loader.AddLoadAsset({AssetType::Object, "Unicorn"});
    loader.loadingEndCallBack = Noting("first end");
    loader.AssetLoadStart(false);
    loader.AddLoadAsset({AssetType::Object, "Rat", false, Noting("rat")});
    // The first run has already taken its own callback when it started, so this assignment does
    // not replace it. No frame has passed in between, so the second start meets a run in progress
    // and both ends are called in order.
    loader.loadingEndCallBack = Noting("second end");
    loader.AssetLoadStart(false);
    RunSeconds(1);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("PopupNonsense"), HasSubstr("Unicorn.json")));
    EXPECT_THAT(notes, ElementsAre("rat", "first end", "second end"));
    EXPECT_TRUE(AssetManager::Instance()->IsLoadedAssetInfo("Unicorn"));
}

TEST_F(ScenesTest, TheSceneChoosesTheLoadingDisplay)
{
    using Shown = std::vector<UI>;
    Shown shown;
    Subscribe<EventBus<UI, float>>(loader, [&](const auto& message) { shown.push_back(message.event); });
    // The display depends on the scene type held by GameManager. A building scene shows no bar, so
    // its list is empty.
    const std::pair<SceneType, Shown> cases[] = {{SceneType::BattleScene, {UI::UpdateLoadingBarBasic}},
                                                 {SceneType::BuildingScene, {}},
                                                 {SceneType::DefenseScene, {UI::UpdateLoadingBarWaitTrueUntil}}};
    for (const auto& [scene, expected] : cases) {
        GameManager::Instance()->sceneType = scene;
        loader.AssetLoadStart(true);
        // Taking the list empties it for the next case.
        EXPECT_EQ(std::exchange(shown, {}), expected);
    }
}

TEST_F(ScenesTest, AnAssetIsListedByItsKindAndOutlivesItsRelease)
{
    AssetManager& assets = *AssetManager::Instance();
    assets.LoadNow<Template>("Bat");
    // The name is listed, but as a template, so asking for a sound of that name gives null and not
    // an object of the wrong type.
    EXPECT_EQ(assets.GetAssetInfo<Sound>("Bat"), nullptr);
    // This handle shares the asset. The release takes it off the list, yet it can still be
    // instantiated as long as the handle is held.
    const auto held = assets.GetAssetInfo<Template>("Bat");
    UIManager::Instance()->ReleaseMemory();
    EXPECT_FALSE(assets.IsLoadedAssetInfo("Bat"));
    EXPECT_EQ(held->Instantiate().name, "Bat");
}

TEST(AssetNames, LoseTheirPathsSlashes)
{
    EXPECT_EQ(AssetManager::ReplaceAssetName("UI/Icons/sword"), "UI_Icons_sword");
}

TEST_F(ScenesTest, AnAssetThatFailedIsTriedAgainOnceItIsReleased)
{
    AssetManager& assets = *AssetManager::Instance();
    {
        const LoggedErrors errors;
        assets.LoadNow<Template>("Owl");
    }
    // The file now exists, but the failure is remembered and the next load fails without finding
    // it. Releasing the name forgets the failure.
    Service<Assets>().AddFile("Owl.json", "{}");
    EXPECT_FALSE(assets.LoadNow<Template>("Owl"));
    assets.ResourceRelease("Owl");
    EXPECT_TRUE(assets.LoadNow<Template>("Owl"));
}

TEST_F(ScenesTest, MonstersArePlacedByTheirScene)
{
    MonsterPlaces& places = *MonsterPlaces::Instance();
    pools.Spawn(PoolType::Monster, PoolInfo{Load<Template>("Bat"), 3});
    // Without places on the map, monsters stay where their template puts them.
    EXPECT_THAT(PlacesOf(places.SpawnMonsters("Bat", 3)), testing::Each(Vec2{9, 9}));

    // Three fixed places and an area. Up to three monsters take the places in order; with four
    // there are too few places, and the area is used for them.
    places.onMap = {{Vec2{1, 0}, Vec2{2, 0}, Vec2{3, 0}}, Box{{-6, -6}, {-5, -5}}};
    GameManager::Instance()->sceneType = SceneType::BuildingScene;
    EXPECT_THAT(PlacesOf(places.SpawnMonsters("Bat", 3)), ElementsAre(Vec2{1, 0}, Vec2{2, 0}, Vec2{3, 0}));
    for (const Vec2 place : PlacesOf(places.SpawnMonsters("Bat", 4)))
        EXPECT_TRUE(places.onMap->area->Contains(place));

    GameManager::Instance()->sceneType = SceneType::DefenseScene;
    // The box has no width, so x must be 17.08 while y varies from -2.3 to 0.58. Thirty monsters
    // give a stray value a fair chance to show.
    for (const Vec2 place : PlacesOf(places.SpawnMonsters("Bat", 30)))
        EXPECT_TRUE((Box{{17.08f, -2.3f}, {17.08f, 0.58f}}.Contains(place)));

    GameManager::Instance()->sceneType = SceneType::DamageMeterScene;
    // In this scene monsters are mirrored by a negative x scale, and the boss has a fixed place.
    EXPECT_EQ(places.SpawnMonsters("Bat", 1).at(0)->scale.x, -1);
    pools.Spawn(PoolType::Boss, PoolInfo{Load<Template>("Bat")});
    EXPECT_EQ(places.SpawnBoss("Bat")->position, (Vec2{-4, 0}));
}

TEST_F(ScenesTest, APoolIsExtendedRebuiltOrLeftAloneAndDiesWithItsScene)
{
    // Nothing was pooled yet, so the loan is empty and no error is raised.
    EXPECT_FALSE(pools.Spawn(PoolType::VFX, "Bat"));
    pools.Spawn(PoolType::VFX, {Load<Template>("Bat"), 5});
    pools.Spawn(PoolType::VFX, {Load<Template>("Rat"), 2});
    // Two rats are there already, so asking for two changes nothing. With five bats and two rats
    // the pool has 7 children; the entry without a count adds none in advance.
    pools.Spawn(PoolType::VFX, {Load<Template>("Rat"), 2});
    pools.Spawn(PoolType::VFX, std::array{PoolInfo{Load<Template>("Park")}});
    EXPECT_EQ(pools.GetPool(PoolType::VFX)->Owner().Children().size(), 7u);
    // A given place wins over the template's (9, 9), even when it is the origin.
    EXPECT_EQ(pools.Spawn(PoolType::VFX, "Rat", Vec2{})->position, Vec2{});

    const Loan bat = pools.Spawn(PoolType::VFX, "Bat");
    // Ten rats are more than the two present, so the pool is rebuilt for this request alone: 10
    // children and no bats. The bat on loan goes with the old pool, and its loan turns empty.
    pools.Spawn(PoolType::VFX, {Load<Template>("Rat"), 10});
    EXPECT_EQ(pools.GetPool(PoolType::VFX)->Owner().Children().size(), 10u);
    EXPECT_FALSE(bat);
    Service<Scene>().Load("Park");
    EXPECT_EQ(pools.GetPool(PoolType::VFX), nullptr);
}

TEST_F(ScenesTest, EffectsAreLimitedAndMusicComesBackWithTheDevice)
{
    AudioManager& audio = *AudioManager::Instance();
    for (int press = 0; press < 5; ++press)
        audio.Play(Sfx::Click);
    // Five clicks in one frame leave three sounding; the rest are dropped.
    EXPECT_EQ(Service<Sounds>().CountPlaying(Sfx::Click), 3);

    Service<SleepState>().sleepMode = true;
    audio.Play(Sfx::Error);
    // The list is started in sleep mode, and the device change below has to bring music from it
    // without another request.
    audio.PlayPlayList("townBGM");
    EXPECT_FALSE(audio.IsPlaying(Sfx::Error));
    Service<Sounds>().onDeviceChanged();
    EXPECT_NE(audio.GetCurrentMusic(), "");
    // Stopping also forgets what to bring back, so the reset that follows stays silent.
    audio.StopAll();
    audio.DeviceReset();
    EXPECT_EQ(audio.GetCurrentMusic(), "");

    // Stored volumes run to 100 while a category's volume is a fraction, so 50 becomes 0.5. The
    // new value takes effect with SetMasterVolume.
    PrefsUtil::SetFloat("VOICE_VOLUME", 50);
    audio.SetMasterVolume();
    EXPECT_EQ(Service<Sounds>().CategoryVolume("voice"), 0.5f);
}

TEST_F(ScenesTest, AVolumeCountsForEveryCategoryOfItsGroup)
{
    // The file has to exist before the audio manager is asked for its settings. It puts two
    // categories in the effect group, and one call must reach both.
    Service<Assets>().AddFile("SoundSettings.json", R"({"effectCategoryList": ["effect", "ambience"]})");
    AudioManager::Instance()->SetSfxVolume(0.25f);
    AudioManager::Instance()->SetBGMVolume(0.5f);
    EXPECT_EQ(Service<Sounds>().CategoryVolume("effect"), 0.25f);
    EXPECT_EQ(Service<Sounds>().CategoryVolume("ambience"), 0.25f);
    EXPECT_EQ(Service<Sounds>().CategoryVolume("music"), 0.5f);
}

TEST_F(ScenesTest, APhoneStartsWithTheNormalPicture)
{
    // The system is set before the game manager is asked for in this test, and the frame lets it
    // apply the picture settings.
    world.platform.facts.system = System::Android;
    GameManager::Instance();
    RunFrames(1);
    EXPECT_EQ(Service<Screen>().mostLines, 900);
    PrefsUtil::SetInt("saved_graphic_type", 1);
    GameManager::Instance()->ApplyStoredGraphicType();
    // No value means no limit on the lines.
    EXPECT_EQ(Service<Screen>().mostLines, std::nullopt);
}

TEST_F(ScenesTest, RoomObjectsAreFoundByViewIdWhileTheyLive)
{
    RoomObjects& state = Service<RoomObjects>();
    std::vector<Character*> monsters;
    for (const int viewId : {7, 8, 9}) {
        // The id is set before the object is added, since it is found by that id.
        monsters.emplace_back(&Object::Create("Monster").Add<Character>())->viewId = viewId;
        state.AddRoomObj(*monsters.back());
        // Adds the first monster again in every round. Repeats must not count: after one of the
        // three dies, the count is 2.
        state.AddRoomObj(*monsters.front());
    }
    monsters[1]->Owner().Destroy();
    EXPECT_EQ(state.GetRoomObjCount(), 2);
    EXPECT_EQ(state.GetRoomObj(8), nullptr);
    EXPECT_EQ(state.GetRoomObj(9), monsters[2]);
    // The answer follows the order of the ids asked for and leaves out the dead 8, so no null
    // appears in it.
    EXPECT_THAT(state.GetRoomObj({9, 8, 7}), ElementsAre(monsters[2], monsters[0]));
    state.AllRemoveRoomObj();
    EXPECT_EQ(state.GetRoomObjCount(), 0);
}

} // namespace
