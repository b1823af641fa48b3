#pragma once

#include "game/flow/states/CarMomentum.h"

namespace Lotmark {

class RigidbodyStateRecorder;

// Holds the player's car, unseen by other players, for as long as any window or the map keeps him from the
// wheel. Then it, or the car that he took in its place, drives on as it did. In a mission that he plays
// alone, what rolls stands too.
class CarPause final : public engine::Described {
    DESCRIBED(CarPause)

public:
    void Initialize();
    void Deinitialize();
    void HaltForNext(); // who drives now will stand when he is back at the wheel

private:
    void Follow();
    void Begin();
    void End();
    void HandOnSpeed();
    void HoldProps();
    void LetPropsGo();
    void ClearView();

    bool haltsForNext = false;
    std::optional<CarMomentum> momentum;                       // none while somebody else holds the car
    float speedOfLastCar = 0;                                  // m/s, for the next one
    std::vector<engine::Handle<RigidbodyStateRecorder>> props; // held ones
    std::vector<engine::Subscription> subscriptions;
    engine::Subscription watching;
};

} // namespace Lotmark
