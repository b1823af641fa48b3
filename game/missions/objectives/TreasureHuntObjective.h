#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/world/triggers/TriggerObject.h"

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

// Lets treasures fall where crates would, and asks for all of them.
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

    std::vector<engine::Handle<engine::SceneObject>> treasures;
    int leftOut = 0; // for want of a place or a template
};

// Takes its treasure away when the player reaches it.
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
};

} // namespace Lotmark
