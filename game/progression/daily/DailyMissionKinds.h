/*
 * Declares the concrete kinds of daily missions on top of BaseDailyMission, which runs them. Most
 * kinds override OnEnabled and leave the rest to their base. Two classes in between,
 * DailyMissionOnMap and DailyCrateMission, supply OpenPlace for the kinds that share a
 * destination. DailyMissions keeps one object of each kind that MakeOneOfEachKind returns and
 * finds it by its described name, which the settings use as their key.
 */
#pragma once

#include "game/progression/daily/BaseDailyMission.h"

namespace Lotmark {
class DistanceMeter;
}

// The kinds of daily missions. Each says what it counts; how much it asks and pays is set in
// config/daily.json.
namespace DailyMissions {

// A kind that is left out here cannot be drawn: a setting that names it is logged as an error and
// skipped. GetActiveMissions keeps this order.
std::vector<engine::Ref<BaseDailyMission>> MakeOneOfEachKind(); // in the order of the window's panels

// "Go" opens the map.
class DailyMissionOnMap : public BaseDailyMission {
    DESCRIBED(DailyMissionOnMap)

    void OpenPlace() const override;
};

// "Go" opens the shelves of crates.
class DailyCrateMission : public BaseDailyMission {
    DESCRIBED(DailyCrateMission)

    void OpenPlace() const override;
};

// Counts the missions that were active when it started.
class DailyFinishAllDailyMissions final : public BaseDailyMission {
    DESCRIBED(DailyFinishAllDailyMissions)

    void OnEnabled() override;
    // The result depends on the order of starts. StartRandomMissions starts missions with
    // useSpecialLabel last, so this kind needs that flag in its setting to find the ordinary ones
    // active.
    int GetAllObjectivesAmount() const override;
};

class DailyCollectIdleIncomes final : public BaseDailyMission {
    DESCRIBED(DailyCollectIdleIncomes)

    void OnEnabled() override;
    // DrawMissions picks by weight alone and does not ask this.
    bool RequirementsMet() const override;
    void OpenPlace() const override;
};

class DailyGrabCrates final : public BaseDailyMission {
    DESCRIBED(DailyGrabCrates)

    void OnEnabled() override;
};

class DailyOpenCrates final : public DailyCrateMission {
    // TutorialFixedMissionKey holds this class's described name. A rename has to change both, as
    // the tutorial uses the mission it looks up without a check for null.
    DESCRIBED(DailyOpenCrates)

    void OnEnabled() override;
};

class DailyOpenFreeCrates final : public DailyCrateMission {
    DESCRIBED(DailyOpenFreeCrates)

    void OnEnabled() override;
};

class DailyOpenCargoCrates final : public DailyCrateMission {
    DESCRIBED(DailyOpenCargoCrates)

    void OnEnabled() override;
};

class DailyOpenSocialCrates final : public DailyCrateMission {
    DESCRIBED(DailyOpenSocialCrates)

    void OnEnabled() override;
};

class DailyPlayMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyPlayMissions)

    void OnEnabled() override;
};

class DailyPlayMultiplayerMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyPlayMultiplayerMissions)

    void OnEnabled() override;
};

class DailyCompleteMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyCompleteMissions)

    void OnEnabled() override;
};

// Counts quick jobs.
class DailyCompleteSingleplayerMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyCompleteSingleplayerMissions)

    void OnEnabled() override;
};

class DailyWinMultiplayerMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyWinMultiplayerMissions)

    void OnEnabled() override;
};

class DailyPlayForMinutes final : public BaseDailyMission {
    DESCRIBED(DailyPlayForMinutes)

    void OnEnabled() override;
};

class DailyUpgradeCar final : public BaseDailyMission {
    DESCRIBED(DailyUpgradeCar)

    void OnEnabled() override;
    bool RequirementsMet() const override;
    void OpenPlace() const override;
};

class DailyDriveDistance final : public BaseDailyMission {
    DESCRIBED(DailyDriveDistance)

    void OnEnabled() override;
    void StartRecording();
    void UpdateDistance();

    engine::Handle<Lotmark::DistanceMeter> distanceMeter;
    // A setting with useDistance gives its quantity in kilometres, so 2500 here stands against 2.5
    // there.
    double lastDistance = 0; // metres
};

// Nothing in the game counts for these two.
class DailyGreetAllFriends final : public BaseDailyMission {
    DESCRIBED(DailyGreetAllFriends)
};

// It still opens the map, through the OpenPlace it inherits.
class DailyModifyMultiplayerMissions final : public DailyMissionOnMap {
    DESCRIBED(DailyModifyMultiplayerMissions)
};

} // namespace DailyMissions
