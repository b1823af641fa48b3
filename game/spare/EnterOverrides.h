#pragma once

#include "engine/scene/Component.h"
#include "game/world/triggers/IVehicleTriggerEnterOverride.h"

namespace Lotmark {

class SetBoolPropertyParam;

// Selects a car for the player when he drives in.
class ChangeSelectedCarOnTriggerEnter final : public engine::Component, public IVehicleTriggerEnterOverride {
    DESCRIBED(ChangeSelectedCarOnTriggerEnter)

public:
    std::string car;
    std::string playerTag = "Player"; // of the collider's own object

    void Apply() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

// Sets a temporary property.
class VehicleTriggerEnterOverrideBoolProperty final : public engine::Component,
                                                      public IVehicleTriggerEnterOverride {
    DESCRIBED(VehicleTriggerEnterOverrideBoolProperty)

public:
    engine::Handle<SetBoolPropertyParam> param;

    void Apply() override;
};

} // namespace Lotmark
