#include "engine/motion/agent.h"
#include "game/battle/effect_object.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/skills/skill_manager.h"

// The skills that end with their animation. A script reads like a score: its numbers are its choreography.

namespace game {
namespace {

using namespace HeroAnimation;

constexpr float LeastSideDistance = 0.01f; ///< Closer than this, the hero counts as left of his target.
constexpr float LungeOvershoot = 1;
constexpr double LungePatience = 1; ///< How long a copy waits to be told where to.
constexpr float XLungeLeastDistance = 2.3f;
constexpr float BoomDistance = 1.567f;
constexpr int SoulSwordTicks = 30;
constexpr int SoulSwordHitCount = 6;
constexpr double SkySwordSeconds = 0.1; ///< That one falls, and until the next.

/// A hero who is led by hand gets a new target for each skill that asks for one, or it would go to someone whom he has
/// left behind. A copy never has one.
Character* TargetFirst(Fighter& hero)
{
    if (hero.IsMine() && (Fighter::Rules().isTown || hero.IsManualMode()))
        hero.FindTarget();
    return hero.Target();
}

bool IsRightOf(const Fighter& hero, Vec2 point)
{
    return hero.Position().x - point.x >= LeastSideDistance;
}

/// He comes out behind his target, if it is far enough, or before it, if it stands at the field's edge, and faces it.
/// An avatar who has none takes his own place for it, and so leaps backwards.
Routine DashThroughTarget(Cast cast, float leastDistance)
{
    Fighter& hero = cast.hero;
    const Character* target = TargetFirst(hero);
    if (!target && !hero.IsInRoom())
        co_return;
    const Vec2 own = target ? target->Position() : hero.Position();
    const Vec2 point = (co_await hero.SharedAim(cast.skill.code, own, LungePatience)).value_or(own);

    const bool isLevel = std::abs(hero.Position().x - point.x) < LeastSideDistance;
    const bool landsLeft = isLevel && hero.IsInRoom() ? hero.figure->IsFlipped() : IsRightOf(hero, point);
    const Vec2 landing = NearestWalkable(point + Vec2{landsLeft ? -LungeOvershoot : LungeOvershoot, 0});
    if (Distance(hero.Position(), point) > leastDistance)
        hero.StandAt(landing);
    hero.figure->FaceAlong(point.x - hero.Position().x);
}

Routine Move(Cast cast)
{
    PlaySound("대쉬");
    cast.hero.Dash();
    co_return;
}

Routine XCut(Cast cast)
{
    PlaySound("쿼드슬래시휘두르기");
    cast.Animate(Attack1, 3);
    co_await Seconds(0.13);
    cast.Animate(Attack3, 3);
    cast.Follow("VFXXCut");
    co_await Seconds(0.1);
    cast.Hit({cast.hero.attackPoints.xCut, 6, 4, 0.05});
    co_await Seconds(0.3);
    cast.LetGo();
}

/// The swings come faster than hits can follow each other, so only some of them land.
Routine Clippling(Cast cast)
{
    const Cast::Hits swing{cast.hero.attackPoints.wide, 10, 1, 0.1};
    PlaySound("윈드커터휘두르기");
    cast.Animate(Attack1, 4.6f);
    cast.Follow("VFXClippling");
    cast.Hit(swing);
    co_await Seconds(0.31);
    for (const std::string_view animation : std::array{Attack2, Attack3, Attack1, Attack2, Attack3, Attack2}) {
        cast.Animate(animation, 3);
        cast.Hit(swing);
        co_await Seconds(0.05);
    }
    cast.Animate(Attack3, 3);
    cast.Hit(swing);
    co_await Seconds(0.35);
    cast.LetGo();
}

Routine Lunge(Cast cast)
{
    co_await DashThroughTarget(cast, -1);
    cast.Follow("VFXLunge");
    PlaySound("사이트쇼크휘두르기");
    PlaySound("사이트쇼크");
    cast.Animate(Attack2, 2);
    // At once, whatever other hits are going on.
    cast.hero.ArangeAttack(cast.hero.attackPoints.lunge, 5, cast.skill.code);
    co_await Seconds(cast.hero.figure->AttackTiming(Attack2) / 2);
    cast.LetGo();
}

Routine XLunge(Cast cast)
{
    PlaySound("블레싱리어휘두르기");
    co_await DashThroughTarget(cast, XLungeLeastDistance);
    cast.FollowTurning("VFXWing", 0.867);
    cast.Follow("VFXTeleport");
    cast.LetGo();
    co_await Seconds(0.4);
    cast.Hit({cast.hero.attackPoints.xLunge, 6});
}

/// In the town the nearest who is close by, and elsewhere the boss before all others.
Character* SoulSwordVictim(Cast cast)
{
    Fighter& hero = cast.hero;
    if (!hero.IsMine())
        return nullptr;
    if (Fighter::Rules().isTown) {
        std::vector<Ref<Character>> near =
            hero.Aim(hero.attackPoints.wide, std::numeric_limits<int>::max(), cast.skill.code).found;
        std::erase_if(near, [](const Ref<Character>& one) { return !one->IsLive(); });
        std::ranges::stable_sort(near, {}, [&](const auto& one) { return Distance(hero.Position(), one->Position()); });
        return near.empty() ? nullptr : near.front().Get();
    }
    if (Arena* arena = Arena::Current(); arena && arena->Boss() && arena->rules.prefersBoss)
        hero.SetTarget(arena->Boss());
    return TargetFirst(hero);
}

Routine HoldSoulSwords(Cast cast, Ref<Character> victim)
{
    const Loan swords = cast.Place("VFXSoulSwordEnd", victim->Position());
    const auto kept = Keep(swords);
    cast.hero.onSingledOut(cast.skill.code, *victim);
    for (int tick = 0; tick < SoulSwordTicks && victim && victim->IsLive() && Arena::Current(); ++tick) {
        if (swords)
            swords->SetWorldPosition(victim->Position());
        if (cast.hero.IsMine())
            Arena::Current()->AttackProcess(cast.hero, *victim, cast.skill.code, SoulSwordHitCount);
        co_await Seconds(0.05);
    }
}

Routine SoulSword(Cast cast)
{
    const Ref<Character> victim = SoulSwordVictim(cast);
    if (victim)
        cast.hero.figure->SetFlipX(!IsRightOf(cast.hero, victim->Position()));

    PlaySound("터닝블레이드");
    cast.Animate(Attack3, 3.8f);
    cast.Follow("VFXSoulSwordStart");
    co_await Seconds(0.13);
    cast.Animate(Attack1, 1.8f);
    cast.LetGo();
    if (victim)
        co_await HoldSoulSwords(cast, victim);
}

/// Makes all his other skills ready.
Routine RoundAttack(Cast cast)
{
    PlaySound("어택리와인드휘두르기");
    cast.Animate(Attack1, 3.8f);
    co_await Seconds(0.1);
    cast.Animate(Attack3, 1.8f);
    cast.Follow("VFXRoundAttack");
    co_await Seconds(0.2);
    cast.Hit({cast.hero.attackPoints.roundAttack, 15, 1, 0.1});
    co_await Seconds(0.28);
    cast.LetGo();

    SkillBook& book = cast.hero.skillBook;
    for (const int slot : book.SlotsByOrder())
        if (book.InSlot(slot) != &cast.skill)
            book.SetSkillCoolTime(book.InSlot(slot)->code, 0);
}

Routine Boom(Cast cast)
{
    cast.Animate(Attack2, 2.5f);
    for (const float side : {-BoomDistance, BoomDistance})
        if (const Loan blast = cast.Place("VFXBoom", cast.hero.Position() + Vec2{side, 0}))
            SetFlipX(*blast, side > 0);
    PlaySound("트리플스텀프휘두르기");
    co_await Seconds(0.05);
    cast.Hit({cast.hero.attackPoints.boom, 5, 3, 0.05});
    co_await Seconds(0.15);
    cast.LetGo();
}

Routine SparkStun(Cast cast)
{
    cast.FollowTurning("VFXSparkStun", 0.8);
    cast.Animate(Attack2, 3);
    cast.Hit({cast.hero.attackPoints.sparkStun, 6, 3, 0.1});
    PlaySound("커즈임팩트휘두르기");
    co_await Seconds(0.3);
    cast.LetGo();
}

/// Two copies of the hero step out of the portals, and hold the beams.
Routine ShowFireClones(Loan beam, std::vector<std::string> skins)
{
    const auto show = [&](bool isShowing) {
        // Its portals and beams may be skeletons too.
        for (Skeleton* clone : beam ? beam->FindAll<Skeleton>() : std::vector<Skeleton*>()) {
            if (!clone->Owner().name.ends_with("Clone"))
                continue;
            clone->Owner().SetActive(isShowing);
            clone->SetSkins(skins);
            clone->Play("firebeam_skill");
        }
    };
    show(true);
    const ScopeGuard hide([&] { show(false); });
    co_await Seconds(2.95);
}

/// It burns where it was cast, wherever he goes meanwhile.
Routine FireBeam(Cast cast)
{
    const Vec2 spot = cast.hero.Position();
    const Loan beam = cast.Place("VFXNewFirebeam", spot);
    cast.LetGo();
    co_await Seconds(0.5);
    cast.Group("fire clones").StartBeside(ShowFireClones(beam, cast.hero.figure->Skins()));
    PlaySound("파이널어택휘두르기");
    co_await Seconds(1.4);
    cast.Hit({cast.hero.attackPoints.fireBeam, 10, 10, 0.2, spot});
}

/// He vanishes into the bolt. In a room, all see it strike him.
Routine Lightning(Cast cast)
{
    const Loan bolt = cast.Follow("VFXLightning2");
    const auto kept = Keep(bolt);
    if (cast.hero.IsInRoom())
        cast.Follow("VFXLightning");
    {
        cast.hero.figure->ShowVisible(false);
        const ScopeGuard reappear([&] { cast.hero.figure->ShowVisible(true); });
        PlaySound("플래시볼트휘두르기");
        cast.Hit({cast.hero.attackPoints.lightning, 20, 7, 0.07});
        co_await Seconds(0.99);
    }
    if (bolt)
        PlayPhase(*bolt, "attack2");
    co_await Seconds(0.4);
    cast.LetGo();
}

Routine Draclaw(Cast cast)
{
    PlaySound("드로우코어휘두르기");
    cast.Follow("VFXDraclaw");
    for (const double rest : std::array{0.4, 0.5}) {
        cast.Animate(DrawCraw, 3);
        co_await Seconds(0.1);
        cast.Hit({cast.hero.attackPoints.draclaw, 4, 4, 0.05});
        co_await Seconds(rest);
    }
    cast.LetGo();
}

Routine Chain(Cast cast)
{
    PlaySound("체인그랩휘두르기");
    cast.Follow("VFXChain");
    co_await Seconds(0.7);
    cast.Hit({cast.hero.attackPoints.chain, 10, 2, 0.1});
    cast.LetGo();
}

Routine WaitDamage(Cast cast, Ref<Character> victim, int hitCount)
{
    if (victim->IsLive())
        cast.Place("VFXSkySword", victim->Position());
    cast.hero.onSingledOut(cast.skill.code, *victim);
    co_await Seconds(SkySwordSeconds);
    if (victim && victim->IsActive() && cast.hero.IsMine())
        victim->Damage(cast.skill.code, hitCount, false);
}

/// A sword that has begun to fall lands, whatever becomes of the routine that dropped it.
Routine DropSword(Cast cast, Ref<Character> victim, int hitCount)
{
    cast.Group("falling swords").StartBeside(WaitDamage(cast, victim, hitCount));
    co_await Seconds(SkySwordSeconds);
}

int SkySwordCount(const SkillBook::Skill& skill)
{
    const GameData::Skill* owned = DataManager::Instance()->GetCurrentSkill(skill.code);
    return static_cast<int>(skill.skillValue1 + skill.skillLevelValue1 * static_cast<float>(owned ? owned->level : 0));
}

/// All swords fall on the fight's boss if it is near, except in a raid. Else they go round those that stood about him,
/// until they are used up or have looked for too many that are gone. Each round begins with a boss, who is then spared.
Routine SkySwords(Cast cast)
{
    const int swords = SkySwordCount(cast.skill);
    const AttackPoint& box = cast.hero.attackPoints.wide;
    const Ref<Character> boss = Arena::Current() ? Arena::Current()->Boss() : nullptr;
    const bool favoursBoss = Fighter::Rules().prefersBoss || Fighter::Rules().isTown;
    if (boss && favoursBoss && Distance(cast.hero.Position(), boss->Position()) <= box.attackPointSize.y) {
        for (int sword = 0; sword < swords && boss && boss->IsLive(); ++sword)
            co_await DropSword(cast, boss, swords);
        co_return;
    }

    const auto isBoss = [&](const Ref<Character>& one) { return one && (one == boss || one->Owner().tag == "boss"); };
    std::vector<Ref<Character>> victims = cast.hero.Aim(box, swords, cast.skill.code).found;
    const int found = static_cast<int>(victims.size());
    int struck = 0;
    for (size_t misses = 0; misses < victims.size() && struck < swords;) {
        const int hitCount = static_cast<int>(victims.size());
        if (const auto first = std::ranges::find_if(victims, isBoss); first != victims.end()) {
            const Ref<Character> spared = *first;
            victims.erase(first);
            ++struck;
            co_await DropSword(cast, spared, found);
        }
        for (const Ref<Character>& victim : victims)
            if (!victim || !victim->IsActive())
                ++misses;
            else if (struck++ < swords)
                co_await DropSword(cast, victim, hitCount);
    }
}

Routine BigSword(Cast cast)
{
    cast.Place("VFXBigSword", cast.hero.Position());
    cast.Place("VFXBigSword2", cast.hero.Position());
    cast.LetGo();
    PlaySound("소드크래시휘두르기");
    co_await Seconds(0.27);
    if (cast.hero.IsMine())
        cast.Group("sky swords").Restart(SkySwords(cast));
}

constexpr SkillScript Scripts[] = {
    {SkillCode::Move, Move},
    {SkillCode::XCut, XCut},
    {SkillCode::Clipping, Clippling, StartRule::Ignored, Step::Physics},
    {SkillCode::Lunge, Lunge},
    {SkillCode::XLunge, XLunge},
    {SkillCode::SoulSword, SoulSword},
    {SkillCode::RoundAttack, RoundAttack},
    {SkillCode::Boom, Boom},
    {SkillCode::SparkStun, SparkStun},
    {SkillCode::FireBeam, FireBeam},
    {SkillCode::Lightning, Lightning},
    {SkillCode::Draclaw, Draclaw},
    {SkillCode::Chain, Chain},
    {SkillCode::BigSword, BigSword},
};

} // namespace

Routine ShowOnTarget(Cast cast, Ref<Character> victim)
{
    if (cast.skill.code == SkillCode::SoulSword)
        co_await HoldSoulSwords(cast, victim);
    else if (cast.skill.code == SkillCode::BigSword)
        co_await WaitDamage(cast, victim, 0);
}

std::span<const SkillScript> AttackSkillScripts()
{
    return Scripts;
}

} // namespace game
