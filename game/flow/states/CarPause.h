#pragma once

#include "game/flow/states/CarMomentum.h"

namespace Lotmark {

// Holds the player's car, unseen by other players, for as long as any window or the map keeps him from the
// wheel. Then it drives on as it did.
class CarPause final : public engine::Described {
    DESCRIBED(CarPause)

public:
    void Initialize();
    void Deinitialize();

private:
    void Follow();
    void Begin();
    void End();

    std::optional<CarMomentum> momentum; // none while somebody else holds the car
    std::vector<engine::Subscription> subscriptions;
    engine::Subscription watching;
};

} // namespace Lotmark
