#pragma once

namespace Lotmark {

// A component beside a mission's trigger that changes the player's state also when that is fired from afar.
class IVehicleTriggerEnterOverride {
public:
    virtual ~IVehicleTriggerEnterOverride() = default;
    virtual void Apply() = 0;
};

} // namespace Lotmark
