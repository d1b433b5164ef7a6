/*
 * Keeps the field populated and turns deaths into pay, quest progress and boss fights. Ordinary
 * monsters come in through AddMonster, which raises monstersAlive, and leave through Bury, which
 * lowers it; the endless SendReinforcements waits on that number. The kills counted in Bury lead
 * to FightBoss, a routine that holds the boss on loan until it is gone, then resets the count and
 * raises the stage.
 */
#include "gallery/fight/hunt.h"

#include "engine/app/random.h"
#include "gallery/fight/effects.h"
#include "gallery/player.h"
#include "game/battle/map_binding.h"
#include "game/core/audio_manager.h"
#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

// HP are counted in the hero's blows, so that the fight looks the same whatever he wears.
constexpr double MonsterBlows = 3.6;
constexpr double BossBlows = 60;

constexpr int MonsterCoins = 3;
constexpr int BossCoins = 24;
constexpr double GoldPerCoin = 41'300;
constexpr double StonesPerKill = 35;

constexpr int LeastPerPortal = 3;
constexpr int MostPerPortal = 6;
constexpr Box PortalBesideHero{{1.8f, -1}, {3.4f, 1}};
constexpr double PortalOpensIn = 0.35;
constexpr double SecondsBetweenArrivals = 0.2;
constexpr Vec2 BeforePortal{0, -0.05f};

constexpr float BossDistance = 2.4f;
constexpr double BossArrivesIn = 0.9;
constexpr float BossShakeSeconds = 0.5f;

/// The last stage of the place, which has all its monsters. A map that is no place borrows those of the first.
const game::TableData::StageInfo& LastStageOf(int64_t mapCode)
{
    const auto& stages = game::TableManager::Instance()->stageInfoData;
    const auto own = stages.Where(&game::TableData::StageInfo::mapCode, mapCode);
    // The recursion goes one level deep at most, since the first row's own map is bound to have a
    // row. The table must not be empty.
    return own.empty() ? LastStageOf(stages.Rows().front().mapCode) : *own.back();
}

const game::TableData::MonsterInfo& KindOf(int code)
{
    return *game::TableManager::Instance()->monsterInfoData.GetMonsterInfo(code);
}

} // namespace

GALLERY_COMPONENT(Hunt);

void Hunt::OnStarted()
{
    camera->follow = hero.Owner();
    ShowMap(map, mapCode);
    // AddMonster raises the count, which ends the loop. This first crowd is spread over the ground
    // and needs no portal.
    while (monstersAlive < monsterCount)
        AddMonster(EngineRandom().PointIn(ground));
    Start(SendReinforcements());
}

void Hunt::ShowMap(std::string_view name, int64_t code)
{
    if (scenery)
        scenery->Destroy();
    // Set before the event at the end, because its listeners read the name of the place back from
    // these two.
    map = name;
    mapCode = code;
    scenery = Instantiate(map, &Owner());
    if (auto* binding = scenery->Get<game::MapBinding>()) {
        camera->bounds = binding->bounding->Bounds();
        if (mapCode != 0)
            binding->Dress(mapCode);
    }
    onPlaceChanged();
}

std::string_view Hunt::PlaceName() const
{
    for (const auto& row : game::TableManager::Instance()->stageInfoData)
        if (row.mapCode == mapCode)
            return row.mapName;
    return map;
}

Routine Hunt::SendReinforcements()
{
    while (true) {
        // With 24 wanted, a portal opens once 21 or fewer are left.
        co_await Until([this] { return monstersAlive + LeastPerPortal <= monsterCount; });
        // On the side that draws him back to the middle.
        const Vec2 side{hero->Position().x > ground.Center().x ? -1.0f : 1.0f, 1};
        // Right of the centre, the offset of 1.8 to 3.4 becomes -3.4 to -1.8. Nearest then keeps
        // the point on the ground.
        const Vec2 portal = ground.Nearest(hero->Position() + EngineRandom().PointIn(PortalBesideHero) * side);
        PlayEffect("VFXPortal", portal);
        game::PlaySound(game::Sfx::Portal);
        co_await Seconds(PortalOpensIn);

        // The count is checked anew each turn: with three missing, the later turns add one only if
        // more have died meanwhile.
        for (int turn = 0; turn < MostPerPortal; ++turn) {
            if (monstersAlive < monsterCount)
                AddMonster(portal + BeforePortal);
            co_await Seconds(SecondsBetweenArrivals);
        }
    }
}

void Hunt::AddMonster(Vec2 at)
{
    ++monstersAlive;
    const std::vector<int>& codes = LastStageOf(mapCode).monsterCode;
    const int code = codes.at(EngineRandom().Range(0, static_cast<int>(codes.size())));
    Spawn("GalleryMonster", at)->Get<Monster>()->Appear(KindOf(code), Player::Attack * MonsterBlows);
}

void Hunt::Bury(const Monster& monster)
{
    // The boss was not counted in monstersAlive when it came, so it must not lower that number
    // now.
    if (&monster == Boss())
        return ScatterCoins(monster.Position(), BossCoins, GoldPerCoin);

    --monstersAlive;
    ScatterCoins(monster.Position(), MonsterCoins, GoldPerCoin);
    Service<Player>().Earn(&Purse::stones, StonesPerKill);
    Service<Player>().Count(Deed::Kill);
    // The short circuit leaves kills made during a boss fight out of the count.
    if (!IsBossFight() && ++kills >= KillsForBoss)
        SummonBoss();
}

Routine Hunt::FightBoss()
{
    Player& player = Service<Player>();
    game::AudioManager& audio = *game::AudioManager::Instance();

    const Vec2 portal = NearestWalkable(hero->Ahead(BossDistance));
    PlayEffect("VFXPortal", portal);
    audio.Play("보스등장음");
    audio.PlayBGM("돌연변이");
    co_await Seconds(BossArrivesIn);

    boss = Spawn("GalleryBoss", portal + BeforePortal);
    Boss()->Appear(KindOf(LastStageOf(mapCode).bossCode), Player::Attack * BossBlows);
    camera->Shake(BossShakeSeconds);
    // Monster::Die gives the object back to the pool, which empties the loan.
    co_await Until([this] { return !boss; });

    // A boss summoned early also uses up the kills gathered so far.
    kills = 0;
    ++stage;
    player.Count(Deed::BeatBoss);
    PlayEffect("VFXLevelUp", hero->Position());
    audio.Play("직급음");
    audio.PlayBGM("stageBGM");
    onBossBeaten();
    onPlaceChanged();
}

} // namespace gallery
