#pragma once

#include "engine/base/Color.h"
#include "framework/missions/MissionBase.h"
#include "game/flow/levels/LevelData.h"
#include "game/missions/model/LotmarkMissionData.h"

namespace engine {
class Sprite;
}
namespace Nembrio::Missions {
class ChallengeBase;
class ObjectiveBase;
class RequirementBase;
class RewardBase;
} // namespace Nembrio::Missions

namespace Lotmark {

class IObjective;

// A level that the player can take, the open world included: its car and scenes, who may start it, and what
// happens when it ends.
class LotmarkMission : public Nembrio::Missions::Mission<LotmarkMissionData> {
    DESCRIBED(LotmarkMission)

public:
    template <class T>
    using List = std::vector<engine::Ref<T>>;
    using WithRecord::WithRecord;

    static constexpr const char* noFail = "no_fail";
    static constexpr const char* hitPedestrian = "hit_pedestrian";
    static constexpr const char* roomLost = "room_lost"; // of a joint mission
    inline static bool overrideRequirements = false;     // passes the next check, and is used up by it
    inline static engine::Event<LotmarkMission&> MissionFinished; // won or lost, but not restarted

    std::string defaultVehicle; // when the player has chosen none for it
    LevelData levelData;
    bool timeRewindEnabled = false;
    bool localTrafficEnabled = false;
    bool localPedestriansEnabled = false;
    int maxActiveLocalPedestrians = 0;

    int missionID = 0; // the number in its title
    std::string type = "Standard";
    std::string iconResourcesPath;
    std::string symbolResourcesPath;
    std::string missionTargetToDisplay; // the key of the text that says what it asks

    // Of the present run.
    std::string failCase = noFail;
    bool IsAbandoned = false;
    int pedestriansHit = 0;
    int position = 0;          // in a race, 0 for the first
    float timeBeforeStart = 0; // seconds that the player looked at its panel

    bool HasGivenUp() const { return IsAbandoned && failCase != hitPedestrian && failCase != roomLost; }
    bool HasLostRoom() const { return IsAbandoned && failCase == roomLost; }

    engine::Event<> ObjectivesTrackingStarted;

    // Those of its first component of that kind; with a warning when it has none.
    List<Nembrio::Missions::ObjectiveBase> Objectives() const;
    List<Nembrio::Missions::RequirementBase> Requirements() const;
    List<Nembrio::Missions::RewardBase> Rewards() const;
    List<Nembrio::Missions::ChallengeBase> Challenges() const;
    // The one that scores the run.
    static engine::Ref<IObjective>
    GetIObjectiveFromObjectives(const List<Nembrio::Missions::ObjectiveBase>& objectives);

    std::string Title() const; // keys of texts
    std::string Description() const;
    std::string TranslatedTitle() const;
    engine::Color MissionColor() const;
    engine::Ref<engine::Sprite> Icon() const;
    engine::Ref<engine::Sprite> Symbol() const;

    virtual bool IsGenerated() const { return false; }
    virtual bool IsMultiVehicle() const;
    bool IsMultiplayer() const;
    bool IsTimeTrial() const;
    virtual float CalculatePercentage() const { return 1; }

    virtual bool IsUnlocked(); // its marker; the presentation follows
    bool CanBeStarted() override;
    bool AreRequirementsCompleted();
    bool AreObjectivesCompleted() const;
    std::string FailedObjective() const; // its id; empty while none has failed
    bool CheckAttempts() const;
    bool AreVehicleRequirementsMet();
    bool AreMultiVehicleRequirementsMet(int slot) const;
    bool AreCarTypeRequirementsMet();
    void AddAttempt();

    void AbandonMission();
    bool Restart(); // false when it may not start again; then it has ended
    // The level was left in the middle of a run, or the program killed: it is failed, and nobody hears or
    // pays.
    void Interrupt();
    void ShowEndScreen();

    void Initialize() override;
    void Deinitialize() override;

private:
    template <class T>
    engine::Ref<T> FirstRequirement() const;
    void BeginRun(IMission&);
    void StartTrackingObjectives(IMission&);
    void FollowEnd();
    void MissionFinishedHandler(IMission&);
    void ReopenChallenges();
    void CountStars();
    void ReportMissionCompleted();

    std::vector<engine::Subscription> following;
    std::vector<engine::Subscription> ending;
    engine::Subscription animationEnd;
};

// For the tags of the configuration. Whether several play a mission is said by its requirements.
class SingleplayerMission : public LotmarkMission {
    DESCRIBED(SingleplayerMission)
};
class MultiplayerMission : public LotmarkMission {
    DESCRIBED(MultiplayerMission)

public:
    using LotmarkMission::LotmarkMission;
};

} // namespace Lotmark
