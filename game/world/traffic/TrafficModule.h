#pragma once

#include "framework/core/services/CoreService.h"

namespace TrafficSystem {

// Has the road traffic ready when the player first drives, and ends all traffic with the services.
class TrafficModule final : public Nembrio::CoreService {
    DESCRIBED(TrafficModule)

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Subscription entering;
};

} // namespace TrafficSystem
