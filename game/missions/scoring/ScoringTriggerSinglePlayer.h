#pragma once

#include "game/world/triggers/TriggerVisitors.h"

namespace Lotmark {

class LotmarkMissionData;

// A goal: what enters it with one of its tags adds to the mission's score, unless another is in it already.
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
    struct ObjectInteractions {
        engine::Handle<engine::SceneObject> interactedObject;
        int interactions = 0;
    };

    void BeginLevel();
    bool CountInteraction(engine::Handle<engine::SceneObject> object); // false when it has had its share

    engine::Handle<LotmarkMissionData> missionData;
    TriggerVisitors occupants;
    int interactionsWithCollider = 0;
    std::vector<ObjectInteractions> objectsInteractions;
};

} // namespace Lotmark
