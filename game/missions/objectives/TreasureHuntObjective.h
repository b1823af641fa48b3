#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/world/triggers/TriggerObject.h"

#include <optional>

namespace Nembrio::Effects {
class Effect;
}

namespace Lotmark {

// The treasures of one run.
class TreasureHuntObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(TreasureHuntObjectiveData)

public:
    int treasuresFound = 0;

    void Reset() override;
};

// Lets treasures fall where crates would, and asks for all of them. A rewind takes its finds back.
class TreasureHuntObjective : public Nembrio::Missions::Objective<TreasureHuntObjectiveData> {
    DESCRIBED(TreasureHuntObjective)

public:
    std::vector<std::string> treasuresToFind; // templates with a DropObject

    bool IsCompleted() const override {
        return data->treasuresFound >= std::ssize(treasuresToFind) - leftOut;
    }

private:
    void TrackingStarts() override;
    void TrackingStops() override;
    void CountFind(engine::Handle<engine::SceneObject> treasure);
    void DropUndoneFinds();

    struct Find {
        engine::Handle<engine::SceneObject> treasure;
        float time = 0; // by the mission's clock
    };
    std::vector<engine::Handle<engine::SceneObject>> treasures;
    std::vector<Find> finds;
    engine::Subscription rewinds;
    int leftOut = 0; // for want of a place or a template
};

// Takes its treasure away when the player reaches it. A rewind brings it back.
class TreasureTrigger : public TriggerObject {
    DESCRIBED(TreasureTrigger)

public:
    engine::Handle<engine::SceneObject> treasure;    // none: its own object
    engine::Handle<Nembrio::Effects::Effect> effect; // plays first, if there is one
    std::string sound;

    void OnCreated() override;

private:
    void Collect(engine::Handle<engine::Collider>);
    void Vanish();
    void ComeBack();

    std::optional<float> collectedAt; // by the mission's clock
};

} // namespace Lotmark
