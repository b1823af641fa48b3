#pragma once

#include "game/flow/states/CarMomentum.h"

namespace Lotmark {

// Holds the player's car, unseen by other players, while a window covers the road. Then it drives on as it
// did.
class CarPause {
public:
    void Begin(engine::Handle<engine::Described> window);
    void End(engine::Handle<engine::Described> window);

private:
    std::optional<CarMomentum> momentum;
};

} // namespace Lotmark
