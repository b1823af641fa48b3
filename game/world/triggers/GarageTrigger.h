#pragma once

#include "engine/base/Color.h"
#include "game/world/triggers/StayInsideTrigger.h"

namespace Lotmark {

namespace Garage {
class GarageInfo;
}

// The place in the town at which a garage or its dealer is entered by standing still.
class GarageTrigger : public StayInsideTrigger {
    DESCRIBED(GarageTrigger)

public:
    inline static engine::Event<> AnyGarageEntered; // just before it opens

    static void ExplainLock(const Garage::GarageInfo& garage); // with a popup, for those that have one

    std::string garageToLoad; // its id
    bool isCarDealer = false;
    engine::Color triggerColor; // of its mark; clear: that of the garage or dealer

    engine::Ref<Garage::GarageInfo> Info() const; // none for an unknown id

    void OnCreated() override;

protected:
    void InitVisuals() override;
    virtual void HandleTimerEnd();
};

// An entrance that only the local player's own car opens, and that the first lessons may keep shut.
class MultiplayerGarageTrigger final : public GarageTrigger {
    DESCRIBED(MultiplayerGarageTrigger)

public:
    std::string unlockAfterTutorial; // from its end on, the entrance works during the other lessons

    bool DisabledByTutorial() const;

    void OnStarted() override;

protected:
    bool isCurrentPlayerVehicle(const engine::Collider& collider) const override;
};

} // namespace Lotmark
