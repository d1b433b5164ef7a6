/*
 * Drives the booted game with scripted commands and checks the prologue and the settings page.
 * Each fixture brings the game to a starting state, and the tests then mix commands with direct
 * reads of the managers. A read of something not on screen throws, so a plain read also serves as
 * a check. The managers are fetched at each use, so no pointer is carried over a restart.
 */
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/sound/sound.h"
#include "engine/widget/joystick.h"
#include "game/account/bridge/plug_controller.h"
#include "game/battle/battle_manager.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"

using namespace game;
using namespace testing;

namespace {

struct Prologue : DrivenTest {
    Prologue() : DrivenTest(game::Boot) { Play({"go StoryScene", "run 1.5", "tap Skip", "tap Skip"}); }

    /// With a beginner's base attacks, of which the weakest has to land 21 times.
    void BeatRobots(int count)
    {
        // IsLive stands first, so a fallen robot uses up none of the count: with 3 fallen and a
        // count of 2, the next two live ones are hit. The inner loop stops early once a robot
        // falls.
        for (const auto& robot : BattleManager::Instance()->monsterArray)
            if (robot->IsLive() && count-- > 0)
                for (int hit = 0; hit < 21 && robot->IsLive(); ++hit)
                    robot->Damage(SkillCode::BaseAttack, 1, false);
        Do("run 1");
    }

    SceneType SceneAfterARestart()
    {
        Play({"restart", "until \"Touch to start\" 8", "run 0.5", "tap TouchStartPanel", "run 3"});
        return GameManager::Instance()->sceneType;
    }
};

TEST_F(Prologue, ComesAgainUntilTheLastRobotHasFallen)
{
    // One of fifty is left standing, so the story is not over and a restart must lead back to it.
    BeatRobots(49);
    EXPECT_THAT(Do("read ProgressTxt"), HasSubstr("[49/50]"));
    EXPECT_EQ(SceneAfterARestart(), SceneType::StoryScene);

    Play({"tap Skip", "tap Skip"});
    BeatRobots(50);
    EXPECT_THAT(Do("read ProgressTxt"), StartsWith("[CLEAR]"));
    EXPECT_EQ(SceneAfterARestart(), SceneType::TownScene);

    // From then on the title leads to where the player was last.
    Do("go BattleScene");
    EXPECT_EQ(SceneAfterARestart(), SceneType::BattleScene);
    Do("go TownScene");
    EXPECT_EQ(SceneAfterARestart(), SceneType::TownScene);
}

TEST_F(Prologue, TheLastRobotsComeToTheHero)
{
    Play({"run 1"});
    // 45 of 50 leaves five, which get a run of 25 to reach a hero who is not moved.
    BeatRobots(45);
    Do("run 25");
    for (const auto& robot : BattleManager::Instance()->monsterArray)
        if (robot->IsLive())
            EXPECT_LT(Distance(robot->Position(), Fighter::Local()->Position()), 2);
}

TEST_F(Prologue, ThePortalOpensUnderAHeroWhoStandsInItAndLeadsOn)
{
    Play({"stick 0 1", "run 1", "stick 0 0"});
    BeatRobots(50);
    // The first read passes while the hero stands in the portal; stepping back out has to take the
    // button away, which makes the second read throw.
    Play({"read TownEnter", "stick 0 -1", "run 1"});
    EXPECT_ANY_THROW(Do("read TownEnter"));

    Play({"stick 0 1", "run 2", "stick 0 0", "tap TownEnter", "run 4", "read MenuBtn"});
    EXPECT_TRUE(GameManager::Instance()->IsTownScene());
    EXPECT_FALSE(UIManager::Instance()->IsLoaded(UIType::CanvasStory));
    EXPECT_EQ(Fighter::Local()->skillBook.InSlot(1), nullptr);
}

TEST_F(Prologue, TheTimeAwayIsPaidInTheTown)
{
    Play({"pause 3600", "run 3"});
    EXPECT_FALSE(UIManager::Instance()->IsOpenUI(UIType::PopupOfflineReward));

    BeatRobots(50);
    Play({"stick 0 1", "run 2", "stick 0 0", "tap TownEnter", "run 4"});
    ASSERT_TRUE(GameManager::Instance()->IsTownScene());
    // The notices come first and the back key closes them. The 3600 seconds paused in the prologue
    // make 60 minutes, shown as 1 h 0 min.
    Play({"until Notices 5", "key back", "until \"1 h 0 min\" 2"});
}

struct SettingsPage : DrivenTest {
    SettingsPage() : DrivenTest(game::Boot) { Open(); }

    void Open()
    {
        Do("go BattleScene");
        Hud<SideMenu>().OpenSideView(SidePage::Setting);
        Do("run 0.5");
    }

    void ScrollToTheEnd() { Play({"drag Options 0 700", "run 1"}); }
};

TEST_F(SettingsPage, OptionsTakeEffectAtOnceAndOutlastARestart)
{
    Play({"drag Music -900 0", "tap Sounds"});
    Play({"tap Low", "drag Zoom 400 0", "tap HitEffects", "tap PetEffects", "tap DieEffects"});
    ScrollToTheEnd();
    Play({"tap Push", "tap DamageNumbers", "tap Moving", "tap Never", "tap MeasuringTime/Ten"});

    // The first pass reads the options as just set, the second reads them after a restart, when
    // they have to come from what was stored.
    for (int start = 1; start <= 2; ++start) {
        SCOPED_TRACE(start);
        EXPECT_EQ(Service<Sounds>().CategoryVolume("music"), 0);
        EXPECT_NEAR(Service<Sounds>().CategoryVolume("effect"), 0.5, 0.05);
        EXPECT_EQ(Service<Screen>().mostLines, 480);
        EXPECT_FLOAT_EQ(Camera::Main()->orthographicSize, Camera::Main()->bounds->Size().y / 2);
        for (const Option<int>& option :
             {PrefsKey::EffectVisible, PrefsKey::PetEffectVisible, PrefsKey::DieEffectVisible, PrefsKey::DamageVisible})
            EXPECT_FALSE(IsShownInFight(option)) << option.key;
        EXPECT_TRUE(UIManager::Instance()->Owner().Find<Joystick>()->snapToTouch);
        EXPECT_EQ(Service<SleepState>().sleepModeTime, -1);
        EXPECT_EQ(PrefsUtil::Get(PrefsKey::OfflineKillTime), 1);
        EXPECT_FALSE(KelvoPlus::KPPlugController::Instance()->IsPushAllow());
        Play({"close", "restart"});
        Open();
        EXPECT_THAT(Do("read HitEffects"), EndsWith("off"));
    }
}

TEST_F(SettingsPage, AStoredValueThatIsNoChoiceGivesWayToTheUsualOne)
{
    // Neither 7 nor -3 is a choice on the page. They are written past it, and the restart makes
    // the game start out with them.
    PrefsUtil::Set(PrefsKey::EffectVisible, 7);
    PrefsUtil::Set(PrefsKey::SleepTime, -3);
    Play({"close", "restart"});
    Open();
    EXPECT_THAT(Do("read HitEffects"), EndsWith("on"));
    EXPECT_TRUE(IsShownInFight(PrefsKey::EffectVisible));
    EXPECT_GT(Service<SleepState>().sleepModeTime, 0);
}

TEST_F(SettingsPage, AChangeOfLanguageSavesBeforeItRestarts)
{
    Play({"tap AccountTab", "tap Language", "tap Option[1]", "run 0.3"});
    // The gold is added after the language is picked and before Ok, so it survives only if
    // confirming saves first. Gold held before or earned after makes the sum larger, hence the
    // lower bound.
    DataManager::Instance()->goods.gold += 123456;
    Play({"tap Ok", "run 2", "go BattleScene"});
    EXPECT_GE(DataManager::Instance()->goods.gold, 123456);
}

} // namespace
