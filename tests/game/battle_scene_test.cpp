/*
 * Drives the battle scene from its loading screen to play, quitting and coming back, with the real
 * tables and a server that answers. The fixture does what the title would have done and logs in; a
 * test then calls Enter, waits with Arrives and looks at the hero, the map and the data. Failures
 * of the server have to be arranged before Enter, as loading begins there. What should outlast a
 * session is checked after ComeBackAnotherTime, which restarts the game. The last test goes
 * through the stages in the table without entering the scene.
 */
#include "engine/draw/camera.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/inspect.h"
#include "game/battle/battle_manager.h"
#include "game/battle/player.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/await.h"
#include "tests/support/driven.h"
#include "tests/support/no_boards.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;

namespace {

/// What the title leaves behind, but for the login.
void BootPastTheTitle(World& world)
{
    world.Get<Assets>().MountAllShipped();
    UseRealTables();
    NetworkManager::Instance()->currentServer = world.platform.serviceAddress;
    // Both popups have to be there before the scene is, since loading may already need to tell the
    // player of an error.
    for (const UIType type : {UIType::PopupSystem, UIType::PopupToast})
        UIManager::Instance()->LoadUI(type, true);
}

struct BattleSceneTest : DrivenTest, NoBoards {
    BattleSceneTest() : DrivenTest(BootPastTheTitle) { LogIn(); }

    void LogIn()
    {
        World& world = Game();
        EXPECT_TRUE(Await(world, NetworkManager::API().Login(Auth::Guest, "guest-1")));
    }

    static void Enter(const SceneArgs& args = {.from = "title"})
    {
        SceneMoveManager::Instance()->Move(SceneType::BattleScene, args);
    }

    // Arrival means that the loading screen has gone within five seconds. Called before Enter, it
    // would be true at once if no such screen is up.
    bool Arrives()
    {
        return RunUntil([] { return !UIManager::Instance()->IsLoadingScreen(); }, 5);
    }

    // A restart loses the login, so it is repeated. Enter passes no stage, which leaves the choice
    // of the map to what was kept.
    void ComeBackAnotherTime()
    {
        Restart();
        LogIn();
        Enter();
        ASSERT_TRUE(Arrives());
    }

    // These fetch the instance anew at each call, so they still hold after a restart. A reference
    // kept from before it would not.
    static DataManager& Data() { return *DataManager::Instance(); }
    static Object& Hero() { return GameManager::Instance()->player->Owner(); }
    static std::string MapName() { return BattleManager::Instance()->enableMap->name; }
};

TEST_F(BattleSceneTest, ANewcomerIsLoadedAndStandsInTheFirstMap)
{
    // Lights the dot before loading, so that the last check can tell whether entering has put it
    // out.
    RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Quest);
    Enter();
    // The key is pressed while the loading screen is still up. The text looked for below is part
    // of the question asked before quitting.
    Play({"run 0.5", "key back"});
    ASSERT_TRUE(Arrives());

    EXPECT_EQ(MapName(), "MapHangangRiver");
    EXPECT_EQ(Hero().Find<Skeleton>()->Playing(), HeroAnimation::Idle);
    EXPECT_TRUE(Camera::Main()->View().Contains(Hero().WorldPosition()));
    EXPECT_GT(Data().attr.PowerDmg(), 0);
    EXPECT_EQ(AudioManager::Instance()->GetCurrentMusic(), "1");
    EXPECT_EQ(PrefsUtil::GetInt("saved_last_enter"), 1);
    EXPECT_FALSE(IsTextShown("종료")) << "the back key is dead while loading";

    Play({"run 0.5"});
    EXPECT_FALSE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Quest)) << "it was out of date";
}

TEST_F(BattleSceneTest, TheHeroWearsTheGearUnlessACostumeCoversIt)
{
    Enter();
    ASSERT_TRUE(Arrives());
    for (GameData::Gear& weapon : Data().weaponList)
        weapon.own = weapon.code == "w_item7";
    for (GameData::Gear& armor : Data().armorList)
        armor.own = armor.code == "d_item2";
    for (GameData::Gear& hat : Data().hatList)
        hat.own = false;
    Data().costumeList.Find("d_item9")->own = true;

    Publish(PlayerSkin::Costume);
    // The order is body, head, weapon. The costume d_item9 hides the armor d_item2, the head falls
    // back to the class for want of a hat, and the weapon stays visible.
    EXPECT_THAT(Hero().Find<Skeleton>()->Skins(), ElementsAre("d_item9", "head/class0", "w_item7"));
}

TEST_F(BattleSceneTest, AChosenStageIsPlayedAndKept)
{
    ASSERT_TRUE(Await(Game(), NetworkManager::API().LoadGoods(false)));
    // Stage 12 has to lie within what the account has reached, hence 15.
    Data().account.maxStage = 15;
    Enter({.stage = 12});
    ASSERT_TRUE(Arrives());
    EXPECT_EQ(MapName(), "MapSubway");

    ComeBackAnotherTime();
    EXPECT_EQ(MapName(), "MapSubway");
    EXPECT_EQ(AudioManager::Instance()->GetCurrentMusic(), "2");
}

TEST_F(BattleSceneTest, TheBackKeyAsksThenSavesAndQuits)
{
    Enter();
    ASSERT_TRUE(Arrives());
    // Changed in memory just before quitting, so finding 3 again after the restart shows that
    // quitting has saved it.
    Data().questList[0].progress = 3;
    Play({"key back", "until 게임을 종료하시겠습니까? 1", "run 0.5", "tap Ok", "run 1"});
    ASSERT_TRUE(HasQuit());

    ComeBackAnotherTime();
    EXPECT_EQ(Data().questList[0].progress, 3);
}

TEST_F(BattleSceneTest, ARefusedLoadIsToldOverTheLoadingScreenAndTriedAgain)
{
    Play({"refuse user_info 204"});
    Enter();
    // After the message five more seconds are run with no tap. The loading screen must still be up
    // then: the new try waits for the player, and succeeds because the refusal does not repeat.
    Play({"until 반환 데이터가 없습니다 3", "run 5"});
    EXPECT_TRUE(UIManager::Instance()->IsLoadingScreen());
    Play({"tap Ok"});
    EXPECT_TRUE(Arrives());
}

TEST_F(BattleSceneTest, ALostConnectionWhileLoadingLeadsToARestart)
{
    // Taken before the restart, because Instance() would afterwards give the new manager. The
    // reference turns false once the old one has been destroyed.
    const Ref<UIManager> before = UIManager::Instance();
    Play({"fail user_info -1"});
    Enter();
    Play({"until 인터넷 연결 120", "run 0.5", "tap Ok", "run 0.1"});
    EXPECT_FALSE(before);
}

using StagesTest = WorldTest;

TEST_F(StagesTest, EachHasItsMapAndItsMusic)
{
    const Assets& assets = world.Get<Assets>();
    for (const TableData::MapInfo& map : RealTables().mapInfoData.Rows())
        if (map.type == "stage") {
            EXPECT_TRUE(assets.Has<Template>(map.addressablePath)) << map.code;
            // The music goes by the code of the map as text, so stage 1 plays "1". A stage whose
            // track is lacking would leave another one current.
            AudioManager::Instance()->PlayBGM(std::to_string(map.code));
            EXPECT_EQ(AudioManager::Instance()->GetCurrentMusic(), std::to_string(map.code));
        }
}

} // namespace
