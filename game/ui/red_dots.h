#pragma once

#include "engine/app/event.h"
#include "game/core/singletons.h"

namespace game {

struct GoodsReceipt;

/// A badge shows while a lit key contains its own, so "RedDot_Menu_Pass" sums up the three passes.
namespace RedDotKey {

constexpr std::string_view Upgrade = "RedDot_Ability_Upgrade";
constexpr std::string_view Job = "RedDot_Ability_Job";
constexpr std::string_view Ability = "RedDot_Ability_Ability";
constexpr std::string_view Skill = "RedDot_Skill";
constexpr std::string_view Weapon = "RedDot_Equip_Weapon";
constexpr std::string_view Armor = "RedDot_Equip_Armor";
constexpr std::string_view Hat = "RedDot_Equip_Hat";
constexpr std::string_view Ring = "RedDot_Equip_Ring";
constexpr std::string_view Attendance = "RedDot_Menu_Attendance";
constexpr std::string_view Content = "RedDot_Menu_Content";
constexpr std::string_view Post = "RedDot_Menu_Post";
constexpr std::string_view OpeningSkill = "RedDot_Menu_Opening_Skill";
constexpr std::string_view OpeningPotential = "RedDot_Menu_Opening_Potential";
constexpr std::string_view OpeningSystem = "RedDot_Menu_Opening_System";
constexpr std::string_view DayPass = "RedDot_Menu_Pass_Day";
constexpr std::string_view SeasonPass = "RedDot_Menu_Pass_Season";
constexpr std::string_view EventPass = "RedDot_Menu_Pass_Event";
constexpr std::string_view Quest = "RedDot_Menu_Quest_Work";
constexpr std::string_view DailyQuest = "RedDot_Menu_Quest_DailyWork";
constexpr std::string_view EventMission = "RedDot_Menu_EventMission";

} // namespace RedDotKey

/// Knows which red dots are lit, also after a restart, and tells the badges of every change.
class RedDotNotificationManager : public Singletons<RedDotNotificationManager> {
public:
    void OnNotification(std::string_view key);
    void OffNotification(std::string_view key);
    /// For the end of an account and the start of a new one; no badge is told.
    void AllClearNotificationData();

    bool GetIconActive(std::string_view badgeKey) const;
    /// The key that a step of the tutorial points to; empty for most.
    static std::string_view GetTutorialRedDotName(std::string_view tutorialCode);

    /// Lights or clears a dot that follows from the player's records, and says which. See red_dot_checks.h.
    bool Refresh(std::string_view key);
    /// Lights the dots of new gear, and refreshes those that the changed goods bear on.
    void Refresh(const GoodsReceipt& receipt);

    /// Refreshes all of the menu's dots that follow from the records, when the player has arrived.
    void StartRedDotSetting();
    /// Refreshes those that a new day bears on.
    void DayResetRedDotSetting();

    // The sweeps go through the dots one by one, so that they don't all light at once.
    void StartSynchronousRedDotOpeningCheck();
    void StartSynchronousRedDotCheck();
    void StartOfflineDisableAndRedDotCheck();

private:
    struct NotificationData {
        std::vector<std::string> data; ///< In the order in which they were lit.
        FIELDS(data)
    };

    void OnCreated() override;
    void OnStarted() override;

    void SaveNotificationData() const;
    void RefreshForNewGold();
    Routine SweepOpenings();
    Routine SweepTheRest();

    NotificationData lit;
    double gold = 0; ///< When upgrades were last priced.
    RoutineGroup openingSweep{this, Step::Slow};
    RoutineGroup mainSweep{this, Step::Slow};
};

/// Has a toast tell of the skills, and a second later one of the potentials, that can be opened by now.
void AnnounceOpenings(double delay);

} // namespace game
