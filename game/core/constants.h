#pragma once

#include <string_view>

// Numbers and names that several folders share. What one folder alone needs stands at the top of its own file.

namespace game::IntDefine {

constexpr int MaxDmgStatsLevel = 70001;
constexpr int MaxRateStatsLevel = 501;
constexpr int MaxEquipLevel = 200;
constexpr int MaxEquipWakenLevel = 50; ///< On top of `MaxEquipLevel`.
constexpr int MaxOroraLevel = 75;
constexpr int MaxSkillLevel = 50;
constexpr int MaxConnectLevel = 50;
constexpr int MaxPetSkillLevel = 5;
constexpr int MaxRingSubLevel = 21;
constexpr int MaxArtifactBasicCount = 16;

constexpr int GachaCountNormal = 10;
constexpr int GachaCountAdvanced = 30;
constexpr int GachaCountMaxAdvanced = 90;

/// Every so many floors, the building opens a job slot and the prison a title slot.
constexpr int FloorsPerSlot = 10;
constexpr int MaxDefenseMonsterCount = 240;

} // namespace game::IntDefine

/// As tables and the server spell them.
namespace game::SkillCode {

constexpr std::string_view BaseAttack = "base_atk";

constexpr std::string_view Move = "move";
constexpr std::string_view XCut = "xcut";
constexpr std::string_view Draclaw = "draclaw";
constexpr std::string_view FireBeam = "firebeam";
constexpr std::string_view Chain = "chain";
constexpr std::string_view XLunge = "xlunge";
constexpr std::string_view Clipping = "clippling";
constexpr std::string_view Tornado = "tornado";
constexpr std::string_view Speed = "speed";
constexpr std::string_view SoulSword = "soulsword";
constexpr std::string_view ShadowAlter = "shadow_alter";
constexpr std::string_view Linoleum = "linoleum";
constexpr std::string_view SparkStun = "spark_stun";
constexpr std::string_view Lunge = "lunge";
constexpr std::string_view BigSword = "big_sword";
constexpr std::string_view Boom = "boom";
constexpr std::string_view RoundAttack = "roundattack";
constexpr std::string_view SwordBless = "sword_bless";
constexpr std::string_view Lightning = "lightning";
constexpr std::string_view DefaultDragon = "default_dragon";

} // namespace game::SkillCode

namespace game::PetSkillCode {

constexpr std::string_view Arrow = "arrow";
constexpr std::string_view Laser = "laser";
constexpr std::string_view Missile = "missile";
constexpr std::string_view Analysis = "analysis";
constexpr std::string_view Connect = "connect";
constexpr std::string_view Synergy = "synergy";

} // namespace game::PetSkillCode

namespace game::PrefsKey {

/// 1 if the stage was played last, 0 if the town; the title leads back there.
constexpr std::string_view LastEnter = "saved_last_enter";

} // namespace game::PrefsKey

/// The sounds that many screens play.
namespace game::Sfx {

constexpr std::string_view Click = "버튼클릭음";
constexpr std::string_view Error = "에러음";
constexpr std::string_view Get = "획득음";
constexpr std::string_view Enchant = "강화사운드";
constexpr std::string_view Open = "개방사운드";
constexpr std::string_view ShopBuy = "상점구매음";
constexpr std::string_view ItemEquip = "장비장착음";
constexpr std::string_view ItemDecom = "장비분해음";
constexpr std::string_view ItemSyn = "장비합성음";
constexpr std::string_view Portal = "포탈음";

} // namespace game::Sfx
