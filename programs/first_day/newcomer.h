#pragma once

#include "programs/first_day/hands.h"

#include <set>

namespace first_day {

/// Someone who has never seen the game, and does what its missions and red dots say.
/// Throws a `std::runtime_error` where the game leaves him without a way on.
class Newcomer {
public:
    /// With a folder, a picture of every mission and of the hunt now and then is put there.
    Newcomer(driver::Driver& driver, std::string pictures);

    /// From the first start through the prologue into the town.
    void Arrive();
    /// Ends early once that stage is cleared.
    void Sit(std::chrono::minutes length, int lastStage);
    /// Closes the game, and comes back at that time since the first start.
    void StayAwayUntil(std::chrono::hours time);

    int ClearedStage() const { return clearedStage; }
    bool HasFinishedMissions() const { return hasFinishedMissions; }
    void Note(std::string_view event) const;
    /// Each complaint is told once.
    void Complain(const std::string& complaint);
    bool HasComplained() const { return !complaints.empty(); }
    void TellEveryTap();
    void TakePicture(std::string_view name);

private:
    double Now() const;
    void Glance();
    void PassTitle();
    void PassExam();

    void FollowMissions();
    void DoMission(const std::string& task);
    void OpenTheGuide();
    void FollowDots();
    void Tend();
    /// One thing at a time; false if there is none.
    bool TryWhatHasOpened();
    /// False once a boss is too strong.
    bool ChallengeBosses(int lastStage);

    Hands hands;
    std::string pictures;
    backend::ServerTime start;
    Ref<Object> stageName;
    int clearedStage = 0;
    int missionsClaimed = 0;
    bool hasFinishedMissions = false;
    double power = 0;
    double lastProgress = 0;
    double lastTending = 0;
    int stageOfLastClimb = 0;
    std::set<std::string_view> doneThisSitting;
    std::set<std::string> complaints;
};

} // namespace first_day
