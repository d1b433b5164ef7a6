/*
 * Describes each skill as a row of data whose act function carries it out. The acts place
 * themselves by the hero's position and facing; those that hit at once pick targets through
 * MonstersAround and strike through the hero with the percentage from the skill's table row. Storm
 * instead sends out a Tornado that strikes on contact, Dash only moves him, and Bless only adds a
 * buff. Presets and delayed calls refer to the skill constants by address, so these have to last
 * as long as the program.
 */
#include "gallery/fight/skills.h"

#include "engine/draw/camera.h"
#include "gallery/fight/effects.h"
#include "gallery/fight/hero.h"
#include "gallery/player.h"
#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

constexpr double StormSeconds = 3;
constexpr float SightRadius = 3.2f;
constexpr size_t MostSingledOut = 4;
// Also the distance of the circle's middle, so a cleave reaches from his feet to 2 in front of
// them.
constexpr float CleaveRadius = 1;
constexpr float WhirlRadius = 1.4f;

constexpr float BlastDistance = 1.5f;
constexpr float BlastRadius = 1.1f;
constexpr float ShakeSeconds = 0.25f;
constexpr int BlastsInBeam = 3;
constexpr double SecondsBetweenBlasts = 0.12;

constexpr float TornadoSpeed = 1.3f;
constexpr float DashDistance = 2;
constexpr double DashSeconds = 0.2;

/// Drifts ahead, and strikes whatever it touches.
class Tornado : public Component {
public:
    double percent = 0;

private:
    void OnContactEnter(Collider& other) override
    {
        // Rolled here from the plain attack, without going through Hero::Strike. One contact gives
        // one blow, and a monster that leaves and comes back is struck again.
        if (Monster* monster = other.Owner().Get<Monster>())
            monster->TakeHit(RollBlow(Player::Attack, percent), Owner().position);
    }
};

void StrikeAround(Hero& hero, const Skill& skill, Vec2 center, float radius)
{
    for (Monster* monster : MonstersAround(center, radius, skill.Info().skillTarget))
        hero.Strike(*monster, skill.Info().skillDmg);
}

void Cleave(Hero& hero, const Skill& skill)
{
    PlayEffect(skill.effect, hero.Position(), hero.Facing());
    StrikeAround(hero, skill, hero.Ahead(CleaveRadius), CleaveRadius);
}

void Whirl(Hero& hero, const Skill& skill)
{
    for (const float side : {-1.0f, 1.0f})
        PlayEffect(skill.effect, hero.Position(), {side, 1});
    StrikeAround(hero, skill, hero.Position(), WhirlRadius);
}

void SingleOut(Hero& hero, const Skill& skill)
{
    // The limit is the constant four here, not the skillTarget of the table.
    for (Monster* monster : MonstersAround(hero.Position(), SightRadius, MostSingledOut)) {
        PlayEffect(skill.effect, monster->Position());
        hero.Strike(*monster, skill.Info().skillDmg);
    }
}

void BlastAt(Hero& hero, const Skill& skill, Vec2 center)
{
    PlayEffect(skill.effect, center);
    Camera::Main()->Shake(ShakeSeconds);
    StrikeAround(hero, skill, center, BlastRadius);
}

void Blast(Hero& hero, const Skill& skill)
{
    BlastAt(hero, skill, hero.Ahead(BlastDistance));
}

void Beam(Hero& hero, const Skill& skill)
{
    for (int i = 0; i < BlastsInBeam; ++i) {
        // Middles at 1.1, 2.2 and 3.3 with a radius of 1.1 overlap, so a monster can be hit more
        // than once. Each middle is fixed now and copied into the call, which keeps the beam
        // straight if he turns meanwhile.
        const Vec2 center = hero.Ahead(BlastRadius * (i + 1));
        hero.CallLater("beam", i * SecondsBetweenBlasts, [&hero, &skill, center] { BlastAt(hero, skill, center); });
    }
}

void Storm(Hero& hero, const Skill& skill)
{
    const Loan storm = PlayEffect(skill.effect, hero.Position());
    // The call holds its own copy of the loan, as the local one is gone by then.
    hero.CallLater("StormEnd", StormSeconds, [storm] { storm.GiveBack(); });
    storm->Get<Tornado>()->percent = skill.Info().skillDmg;
    // Comes to his facing times the speed: flipped, he looks to the right and gets (1.3, 0), which
    // carries the storm 3.9 in its three seconds.
    storm->Get<Body>()->velocity = hero.Ahead(TornadoSpeed) - hero.Position();
}

void Dash(Hero& hero, const Skill& skill)
{
    PlayEffect(skill.effect, hero.Chest());
    // The goal is moved to walkable ground, so the dash may end somewhere other than 2 straight
    // ahead.
    MoveTo(hero.Owner(), NearestWalkable(hero.Ahead(DashDistance)), DashSeconds);
}

void Bless(Hero& hero, const Skill& skill)
{
    const auto& info = skill.Info();
    PlayEffect(skill.effect, hero.Position())->SetParent(&hero.Owner(), Object::Keep::WorldPose);

    // Only the text of the one that hastens begins with its duration.
    std::vector<Text::Argument> numbers{info.skillValue1};
    // The numbers fill the text by position, so the duration has to go in front of the value.
    if (info.code == "speed")
        numbers.insert(numbers.begin(), info.keepSkillTime);
    Service<Player>().AddBuff("player_" + info.code, info.keepSkillTime, std::move(numbers));
}

// clang-format off
constexpr Skill Cut       {"xcut",        "attack3s-1",     "쿼드슬래시휘두르기",   "GallerySlash3",        Cleave};
constexpr Skill Batch     {"clippling",   "attack1s-1",     "윈드커터휘두르기",     "GallerySlash1",        Cleave};
constexpr Skill Claw      {"draclaw",     "dracraw_skill",  "드로우코어휘두르기",   "GallerySlash2",        Cleave};
constexpr Skill RoundTable{"roundattack", "attack3s-1",     "터닝블레이드",         "GallerySlash3",        Whirl};
constexpr Skill Lightning {"lightning",   "attack3s-1",     "플래시볼트휘두르기",   "VFXLightning",     SingleOut};
constexpr Skill SoulSword {"soulsword",   "attack2s-1",     "사이트쇼크",           "VFXSoulAtkAura",   SingleOut};
constexpr Skill Bomb      {"boom",        "attack3s-1",     "소드크래시타격",       "VFXBoom",          Blast};
constexpr Skill FireBeam  {"firebeam",    "attack3s-1",     "돌연변이브레스",       "VFXBoom",          Beam};
// Storm needs both a Tornado and a Body on this effect's object.
constexpr Skill PaperStorm{"tornado",     "attack1s-1",     "토네이도휘두르기",     "GalleryTornado",   Storm};
constexpr Skill ClockOut  {"move",        "move",           "대쉬",                 "VFXPenetrateAura", Dash};
constexpr Skill Espresso  {"speed",       "attack3s-1",     "소드부스터On",         "VFXLevelUp",       Bless};
constexpr Skill PepTalk   {"sword_bless", "attack3s-1",     "소드코어",             "VFXLevelUp",       Bless};
// clang-format on

constexpr Preset Presets[PresetCount] = {
    {&ClockOut, &Cut, &Bomb, &PaperStorm, &Lightning, &Espresso},
    {&ClockOut, &Batch, &Claw, &RoundTable, &SoulSword, &PepTalk},
    {&Bomb, &FireBeam, &Lightning, &PaperStorm, &Espresso, &PepTalk},
};

} // namespace

GALLERY_COMPONENT(Tornado);

const game::TableData::SkillInfo& Skill::Info() const
{
    // The constants exist before any table is loaded, so the row is looked up at each call. A code
    // without a row throws, and callers need no check for null.
    const auto* info = game::TableManager::Instance()->skillInfoData.Find(code);
    if (!info)
        throw DataError("there is no skill \"{}\"", code);
    return *info;
}

Preset PresetAt(int index)
{
    // The index must lie between 0 and PresetCount - 1.
    return Presets[index];
}

} // namespace gallery
