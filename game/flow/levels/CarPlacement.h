#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// A place at which the player's car starts in the next level. All are destroyed once it stands.
class CarPlacement final : public engine::Component {
    DESCRIBED(CarPlacement)

public:
    int index = 0; // the lowest counts; in a joint mission each player takes the next

    static std::vector<engine::Handle<CarPlacement>> All(); // by their index
};

} // namespace Lotmark
