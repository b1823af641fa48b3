#pragma once

#include "engine/base/Vector3.h"
#include "game/progression/milestones/BaseMilestone.h"

#include <optional>

namespace Lotmark {
class KordynStateRecorder;
struct KordynStateRecord;
} // namespace Lotmark

// The kinds of milestones. Each says what it counts; the chain is listed in config/milestones.json.
namespace Milestones {

// These three differ in the moment at which a finished milestone opens the window.
class MilestoneShownAtOnce : public BaseMilestone {
    DESCRIBED(MilestoneShownAtOnce)

    void OnClaimRequestOpened() override;
};

class MilestoneShownAfterLoot : public BaseMilestone {
    DESCRIBED(MilestoneShownAfterLoot)

    void OnClaimRequestOpened() override;
};

class MilestoneShownInTown : public BaseMilestone {
    DESCRIBED(MilestoneShownInTown)

    void OnClaimRequestOpened() override;
};

class MilestoneBuyCars final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneBuyCars)

    void OnActivated() override;
};

// Its parameter is the car. One that is free counts from the start.
class MilestoneBuySpecificCar final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneBuySpecificCar)

    void OnActivated() override;
    std::string ProgressText() const override;
};

class MilestoneCollectIdleIncomes final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneCollectIdleIncomes)

    void OnActivated() override;
};

class MilestoneCompleteDailyMissions final : public BaseMilestone {
    DESCRIBED(MilestoneCompleteDailyMissions)

    void OnActivated() override;
    void OnClaimRequestOpened() override;
};

// Its history includes the parts that are free.
class MilestoneCraftCustomizations final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneCraftCustomizations)

    void OnActivated() override;
};

class MilestoneDaysInGame final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneDaysInGame)

    void OnActivated() override;
};

// Counts kilometres, from the samples that are recorded of the player's car.
class MilestoneDriveDistance final : public MilestoneShownInTown {
    DESCRIBED(MilestoneDriveDistance)

    // What it keeps of the last sample.
    struct Passage {
        engine::Vector3 position;
        float speed; // m/s
        float time;  // seconds of the level
    };

    void OnActivated() override;
    void OnDeactivated() override { StopRecording(); }
    void StartRecording();
    void StopRecording();
    void UpdateDistance(const Lotmark::KordynStateRecord& record);

    engine::Handle<Lotmark::KordynStateRecorder> recorder;
    std::optional<Passage> lastRecord;
    engine::Subscription samples;
};

// Follows the balance of the currency that its parameter names, up and down.
class MilestoneGainCurrency final : public BaseMilestone {
    DESCRIBED(MilestoneGainCurrency)

    void OnActivated() override;
    void OnClaimRequestOpened() override;
};

class MilestoneGrabCrates final : public MilestoneShownAfterLoot {
    DESCRIBED(MilestoneGrabCrates)

    void OnActivated() override;
};

// Nothing in the game counts for it.
class MilestoneGreetAllFriends final : public BaseMilestone {
    DESCRIBED(MilestoneGreetAllFriends)
};

class MilestoneOpenCargoCrates final : public MilestoneShownAfterLoot {
    DESCRIBED(MilestoneOpenCargoCrates)

    void OnActivated() override;
};

class MilestoneOpenCrates final : public MilestoneShownAfterLoot {
    DESCRIBED(MilestoneOpenCrates)

    void OnActivated() override;
};

class MilestoneOpenFreeCrates final : public MilestoneShownAfterLoot {
    DESCRIBED(MilestoneOpenFreeCrates)

    void OnActivated() override;
};

class MilestoneOpenSocialCrates final : public MilestoneShownAfterLoot {
    DESCRIBED(MilestoneOpenSocialCrates)

    void OnActivated() override;
};

class MilestonePlayMissions final : public MilestoneShownInTown {
    DESCRIBED(MilestonePlayMissions)

    void OnActivated() override;
};

class MilestoneSpawnCrates final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneSpawnCrates)

    void OnActivated() override;
};

class MilestoneUpgradeCars final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneUpgradeCars)

    void OnActivated() override;
};

class MilestoneUpgradeCarsToMax final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneUpgradeCarsToMax)

    void OnActivated() override;
};

// Its parameter is the car.
class MilestoneUpgradeSpecificCarToMax final : public MilestoneShownAtOnce {
    DESCRIBED(MilestoneUpgradeSpecificCarToMax)

    void OnActivated() override;
    std::string ProgressText() const override;
};

class MilestoneWinMultiplayerMissions final : public MilestoneShownInTown {
    DESCRIBED(MilestoneWinMultiplayerMissions)

    void OnActivated() override;
};

// Counts quick jobs.
class MilestoneWinSingleplayerGenMission final : public MilestoneShownInTown {
    DESCRIBED(MilestoneWinSingleplayerGenMission)

    void OnActivated() override;
};

// Its parameter is a mission of the career. An earlier win counts.
class MilestoneWinSingleplayerStandardMission final : public MilestoneShownInTown {
    DESCRIBED(MilestoneWinSingleplayerStandardMission)

    void OnActivated() override;
    std::string ProgressText() const override;
};

} // namespace Milestones
