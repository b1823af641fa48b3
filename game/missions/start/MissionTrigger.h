#pragma once

#include "game/world/triggers/StayInsideTrigger.h"

namespace Lotmark {

class LotmarkMission;

// The place in the town at which a mission is offered. Its first child is its glow, which takes the mission's
// colour. The MissionNavigationPoint beside it switches it on.
class MissionTrigger : public StayInsideTrigger {
    DESCRIBED(MissionTrigger)

public:
    std::string levelName;         // the identifier of a configured mission
    bool autoAssignMission = true; // off: who makes it gives it one before it starts
    engine::Event<> MissionAssigned;

    // Selects the mission and shows its panel, or the one that says which car it needs.
    static void Offer(const engine::Ref<LotmarkMission>& mission);

    const engine::Ref<LotmarkMission>& AssignedMission() const { return assingedMission; } // may be none
    void SetAssignedMission(engine::Ref<LotmarkMission> mission);
    bool AreRequirementsMet() const; // those on the car
    void TriggerRemotely();          // as if the player had waited in it

    void SetTriggerEnabled(bool enabled) override;
    void OnCreated() override;
    void OnStarted() override;

protected:
    virtual void HandleTimerEnd();
    void CallTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Handle<engine::SceneObject> Glow() const;
    void TintGlow();

    engine::Ref<LotmarkMission> assingedMission;
};

} // namespace Lotmark
