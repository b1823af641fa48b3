#pragma once

#include "engine/scene/Calls.h"
#include "game/world/triggers/TriggerVisitors.h"

namespace Lotmark {

class LotmarkMissionData;

// A goal: what enters it with one of its tags adds to the mission's score, unless another is in it already. A
// rewind takes its points back. If it has a NavigationPoint, this turns grey once the goal takes no more.
class ScoringTriggerSinglePlayer final : public engine::Component {
    DESCRIBED(ScoringTriggerSinglePlayer)

public:
    std::vector<std::string> trackedTags;
    int pointsOnCollision = 0;
    int possibleInteractionsWithCollider = 0; // entries that count; 0: any number
    int possibleInteractionsWithObject = 0;   // of them for each object; 0: any number
    engine::Calls onScored;

    void OnCreated() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override { occupants.Leave(*this, other); }

private:
    struct Interaction {
        engine::Handle<engine::SceneObject> object;
        float time = 0; // by the mission's clock
        int points = 0; // none once the object has had its share
    };

    void BeginLevel();
    bool IsUsedUp() const;
    void ShowOnMap();
    bool HasHadItsShare(const engine::SceneObject& object) const;
    void TakeBackUndone();

    engine::Handle<LotmarkMissionData> missionData;
    TriggerVisitors occupants;
    std::vector<Interaction> interactions;
};

} // namespace Lotmark
