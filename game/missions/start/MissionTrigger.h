#pragma once

#include "game/world/triggers/StayInsideTrigger.h"

namespace Lotmark {

class LotmarkMission;
class MissionCanvas;
class MissionCanvasCreator;

// The place in the town at which a mission is offered. Its first child is its glow, which takes the mission's
// colour. The MissionNavigationPoint beside it switches it on.
class MissionTrigger : public StayInsideTrigger {
    DESCRIBED(MissionTrigger)

public:
    std::string levelName;         // the identifier of a configured mission
    bool autoAssignMission = true; // off: who makes it gives it one before it starts
    engine::Event<> MissionAssigned;

    engine::Handle<MissionCanvas> missionCanvas; // a sign of its own; none: the creator makes one
    engine::Handle<MissionCanvasCreator> missionCanvasCreator; // none: the one above it, if any
    bool autoSpawnCanvas = true;
    bool missionCanvasInitialized = false; // the creator has made its sign

    // Selects the mission and shows its panel, or the one that says which car it needs.
    static void Offer(const engine::Ref<LotmarkMission>& mission);

    const engine::Ref<LotmarkMission>& AssignedMission() const { return assignedMission; } // may be none
    void SetAssignedMission(engine::Ref<LotmarkMission> mission);
    virtual bool IsOnOffer() const { return true; } // whatever the player has won
    bool AreRequirementsMet() const;                // those on the car
    void TriggerRemotely();                         // as if the player had waited in it

    void SpawnMissionTrigger(); // has the creator make its sign

    void SetTriggerEnabled(bool enabled) override;
    void OnCreated() override;
    void OnStarted() override;

protected:
    virtual void HandleTimerEnd();
    void CallTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Handle<engine::SceneObject> Glow() const;
    void TintGlow();
    void HandleMissionCanvas();

    engine::Ref<LotmarkMission> assignedMission;
};

} // namespace Lotmark
