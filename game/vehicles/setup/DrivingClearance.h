#pragma once

#include "framework/core/services/CoreService.h"

namespace Kordyn {

// Remembers that the game has started in the loaded level, for the cars that come too late to hear of it.
class DrivingClearance : public Nembrio::CoreService {
    DESCRIBED(DrivingClearance)

public:
    static bool IsGiven();

protected:
    void Initialize() override;
    void Deinitialize() override { subscriptions.clear(); }

private:
    bool isGiven = false;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Kordyn
