/*
 * Keeps a saved list of lit keys and decides when a key joins or leaves it. Keys with an entry in
 * `Checks` follow from the player's records: Refresh runs the check and hands the answer to
 * OnNotification or OffNotification, which save the list and publish an event only if it really
 * changed. Refreshes are set off by events, by goods receipts and by timed sweeps. Badges ask
 * GetIconActive, which matches parts of keys, so one lit key can light several badges.
 */
#include "game/ui/red_dots.h"

#include "engine/record/json.h"
#include "game/core/event_bus.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/quest_types.h"
#include "game/data/red_dot_checks.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/data/upgrade_cost.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double SweepPauseSeconds = 1;

// The spelling is part of what is stored on the device: under another one, the dots saved so far
// would not be found.
constexpr std::string_view SettingKey = "saved_notifiaction_data";
constexpr std::string_view KeyPrefix = "RedDot_";
/// Nothing clears it, so it must not come back from the settings.
constexpr std::string_view RetiredKey = "RedDot_Menu_Opening";

using Holder = const DataManager&;

// A key listed here can be refreshed. The others, such as those of new gear, can only be switched
// on and off directly.
const std::map<std::string_view, std::function<bool(Holder, const Tables&)>> Checks = {
    {RedDotKey::Upgrade,
     [](Holder p, const Tables& t) { return GetUpgradeGoldRedDotCheck(p, t, Service<UpgradeChoice>().upgradeType); }},
    {RedDotKey::OpeningSkill, [](Holder p, const Tables& t) { return GetOpeningRedDotCheck(p, t, "skill"); }},
    {RedDotKey::OpeningPotential, [](Holder p, const Tables& t) { return GetOpeningRedDotCheck(p, t, "potential"); }},
    {RedDotKey::OpeningSystem, GetOpeningSystemRedDotCheck},
    {RedDotKey::Quest, [](Holder p, const Tables& t) { return GetQuestRedDotCheck(p, t, "work"); }},
    {RedDotKey::DailyQuest, [](Holder p, const Tables& t) { return GetQuestRedDotCheck(p, t, "daily_work"); }},
    {RedDotKey::EventMission,
     [](Holder p, const Tables& t) {
         // A locked event counts as not due, so Refresh also clears a dot that was lit before the
         // lock.
         return !p.IsMenuLock(MenuLock::EVENT2_SEASON_PASS_LOCK) && GetQuestRedDotCheck(p, t, "daily_event");
     }},
    {RedDotKey::DayPass, GetDayPassRedDotCheck},
    {RedDotKey::SeasonPass, GetSeasonPassRedDotCheck},
    {RedDotKey::EventPass, GetEventPassRedDotCheck},
    {RedDotKey::Content, GetContentKeyRedDotCheck},
};

// Pairs rather than a map, since one currency may bear on several dots: "soul_stone" refreshes
// three.
constexpr std::pair<std::string_view, std::string_view> CurrencyDots[] = {
    {"gold", RedDotKey::Upgrade},
    {"dun_key", RedDotKey::Content},
    {"soul_stone", RedDotKey::OpeningSkill},
    {"soul_stone", RedDotKey::OpeningPotential},
    {"soul_stone", RedDotKey::OpeningSystem},
    {"season_pass", RedDotKey::SeasonPass},
    {"event_pass", RedDotKey::EventPass},
};

// These keys have no check, so new gear lights them outright.
constexpr std::pair<Upload, std::string_view> NewGearDots[] = {
    {Upload::Weapon, RedDotKey::Weapon},
    {Upload::Armor, RedDotKey::Armor},
    {Upload::Hat, RedDotKey::Hat},
};

constexpr std::pair<List, std::string_view> PassDots[] = {
    {List::PassInDay, RedDotKey::DayPass},
    {List::PassInSeason, RedDotKey::SeasonPass},
    {List::PassInEvent, RedDotKey::EventPass},
};

using enum TutorialType;

// A target may be less exact than a dot's key. "RedDot_Equip" points to the badge of that name and
// to those whose names are part of it, but not to "RedDot_Equip_Weapon".
constexpr std::pair<TutorialType, std::string_view> TargetsOfSteps[] = {
    {TUTORIAL_START, "RedDot_Menu_Stage"},
    {TUTORIAL_BOOK_REGISTER, "RedDot_Menu_Book"},
    {TUTORIAL_ATK_UPGRADE, RedDotKey::Upgrade},
    {TUTORIAL_QUEST_COMPLETE, "RedDot_Menu_Quest"},
    {TUTORIAL_WEAPON_GACHA, "RedDot_Store_SupplyBox"},
    {TUTORIAL_WEAPON_OWN, "RedDot_Equip"},
    {TUTORIAL_HAT_GACHA, "RedDot_Store_SupplyBox"},
    {TUTORIAL_HAT_OWN, "RedDot_Equip"},
    {TUTORIAL_ARMOR_GACHA, "RedDot_Store_SupplyBox"},
    {TUTORIAL_ARMOR_OWN, "RedDot_Equip"},
    {TUTORIAL_EQUIP_UPGRADE, "RedDot_Equip"},
    {TUTORIAL_EQUIP_SYNTHESIS, "RedDot_Equip"},
    {TUTORIAL_EQUIP_DISMANTLE, "RedDot_Equip"},
    {TUTORIAL_SKILL_UPGRADE, RedDotKey::Skill},
    {TUTORIAL_SKILL_SHORTCUT, RedDotKey::Skill},
    {TUTORIAL_ROULETTE, "RedDot_Menu_Home"},
    {TUTORIAL_COSTUME_REGISTER, "RedDot_Menu_Costume"},
    {TUTORIAL_SEASON_PASS_REWARDS, "RedDot_Menu_Pass"},
    {TUTORIAL_LAST_NEWBIE_QUEST, "RedDot_Menu_Quest_Guide"},
};

bool IsDue(std::string_view key)
{
    // `at` throws for a key without a check, so only keys of `Checks` may get here or to Refresh.
    return Checks.at(key)(*DataManager::Instance(), *TableManager::Instance());
}

} // namespace

void RedDotNotificationManager::OnCreated()
{
    const std::string stored = PrefsUtil::GetString(SettingKey, "");
    // Text that cannot be read leaves `lit` empty, and the comparison below then writes the empty
    // list over it.
    try {
        if (!stored.empty())
            lit = FromJson<NotificationData>(stored, std::string(SettingKey), UnknownKeys::Skip);
    } catch (const DataError& error) {
        LogWarning("Starting without red dots: {}", error.what());
    }

    // Brings keys stored without the prefix into line: "Menu_Post" becomes "RedDot_Menu_Post".
    for (std::string& key : lit.data)
        if (key.find(KeyPrefix) == key.npos)
            key.insert(0, KeyPrefix);
    std::erase(lit.data, RetiredKey);
    if (ToJson(lit) != stored)
        SaveNotificationData();
}

void RedDotNotificationManager::OnStarted()
{
    Subscribe(*this, UI::TopGoodsRefresh, [this] { RefreshForNewGold(); });
    for (const auto& [list, key] : PassDots)
        Subscribe(*this, list, [this, key] { Refresh(key); });
}

void RedDotNotificationManager::OnNotification(std::string_view key)
{
    // Keeps each key in the list once, and spares a save and an event when nothing changes.
    if (std::ranges::count(lit.data, key) > 0)
        return;
    // The list changes before the event goes out, because badges read it through GetIconActive
    // when they hear of it.
    lit.data.emplace_back(key);
    SaveNotificationData();
    Publish(NotificationType::On, std::string(key));
}

void RedDotNotificationManager::OffNotification(std::string_view key)
{
    if (std::erase(lit.data, key) == 0)
        return;
    SaveNotificationData();
    Publish(NotificationType::Off, std::string(key));
}

void RedDotNotificationManager::AllClearNotificationData()
{
    lit.data.clear();
    SaveNotificationData();
}

void RedDotNotificationManager::SaveNotificationData() const
{
    PrefsUtil::SetString(SettingKey, ToJson(lit));
}

bool RedDotNotificationManager::GetIconActive(std::string_view badgeKey) const
{
    // The badge's name may stand anywhere in the key: "RedDot_Menu_Pass_Day" lights
    // "RedDot_Menu_Pass" and "RedDot_Menu" too. An empty name would match every lit key, which the
    // badge itself rules out.
    return std::ranges::any_of(lit.data, [&](const std::string& key) { return key.find(badgeKey) != key.npos; });
}

std::string_view RedDotNotificationManager::GetTutorialRedDotName(std::string_view tutorialCode)
{
    for (const auto& [step, target] : TargetsOfSteps)
        if (CodeOf(step) == tutorialCode)
            return target;
    return "";
}

bool RedDotNotificationManager::Refresh(std::string_view key)
{
    // The result says whether the dot is due, not whether it changed, so it is true again for a
    // dot that was already lit.
    const bool isDue = IsDue(key);
    isDue ? OnNotification(key) : OffNotification(key);
    return isDue;
}

void RedDotNotificationManager::Refresh(const GoodsReceipt& receipt)
{
    for (const auto& [list, key] : NewGearDots)
        if (receipt.listsWithNewGear.contains(list))
            OnNotification(key);
    for (const auto& [currency, key] : CurrencyDots)
        if (receipt.currencies.contains(currency))
            Refresh(key);
    // May check the same keys a second time if soul stones came too; that does no harm, as an
    // unchanged answer is neither saved nor published.
    if (receipt.equipAdded) {
        Refresh(RedDotKey::OpeningSkill);
        Refresh(RedDotKey::OpeningPotential);
    }
}

void RedDotNotificationManager::StartRedDotSetting()
{
    using namespace RedDotKey;
    // Covers the three daily keys; with the eight below, every entry of `Checks` is refreshed
    // once. A new check has to be added to one of the two lists.
    DayResetRedDotSetting();
    for (const std::string_view key :
         {SeasonPass, EventPass, Quest, Upgrade, RedDotKey::Content, OpeningSystem, OpeningSkill, OpeningPotential})
        Refresh(key);
}

void RedDotNotificationManager::DayResetRedDotSetting()
{
    Refresh(RedDotKey::DayPass);
    Refresh(RedDotKey::DailyQuest);
    Refresh(RedDotKey::EventMission);
}

void RedDotNotificationManager::RefreshForNewGold()
{
    const double held = DataManager::Instance()->goods.gold;
    // Stores the new amount and compares the old one in a single step, so a refresh of the goods
    // that leaves gold as it was costs no price check.
    if (std::exchange(gold, held) != held)
        Refresh(RedDotKey::Upgrade);
}

void RedDotNotificationManager::StartSynchronousRedDotOpeningCheck()
{
    // The openings have a group of their own, so restarting them leaves the main sweep alone.
    openingSweep.Restart(SweepOpenings());
}

void RedDotNotificationManager::StartSynchronousRedDotCheck()
{
    mainSweep.Restart(SweepTheRest());
}

void RedDotNotificationManager::StartOfflineDisableAndRedDotCheck()
{
    StartSynchronousRedDotOpeningCheck();
    CallLater("StartSynchronousRedDotCheck", SweepPauseSeconds, [this] { StartSynchronousRedDotCheck(); });
}

Routine RedDotNotificationManager::SweepOpenings()
{
    Refresh(RedDotKey::OpeningSkill);
    co_await Seconds(SweepPauseSeconds);
    Refresh(RedDotKey::OpeningPotential);
}

// Counted from its start, Upgrade is checked at once, the three quest keys after about 1, 2 and 3
// seconds, EventPass after 4 and OpeningSystem after 5.
Routine RedDotNotificationManager::SweepTheRest()
{
    Refresh(RedDotKey::Upgrade);

    // Only their own pages clear these.
    for (const std::string_view quests : {RedDotKey::EventMission, RedDotKey::Quest, RedDotKey::DailyQuest}) {
        co_await Seconds(SweepPauseSeconds);
        if (IsDue(quests))
            OnNotification(quests);
    }

    co_await Seconds(SweepPauseSeconds);
    // While the event pass is locked its dot stays as it is, neither lit nor cleared.
    if (!DataManager::Instance()->IsMenuLock(MenuLock::EVENT_SEASON_PASS_LOCK))
        Refresh(RedDotKey::EventPass);

    co_await Seconds(SweepPauseSeconds);
    Refresh(RedDotKey::OpeningSystem);
}

void AnnounceOpenings(double delay)
{
    constexpr std::pair<std::string_view, std::string_view> Toasts[] = {
        {RedDotKey::OpeningSkill, "새로운 스킬을 개방할 수 있습니다."},
        {RedDotKey::OpeningPotential, "새로운 잠재력을 개방할 수 있습니다."}};

    for (const auto& [key, toast] : Toasts) {
        if (RedDotNotificationManager::Instance()->Refresh(key))
            UIManager::Instance()->ShowDelayToast(Tr(toast), delay);
        // Grows even if the first toast is left out: with a delay of 2, the potentials are told of
        // at 3 seconds either way.
        delay += 1;
    }
}

} // namespace game
