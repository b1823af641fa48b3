#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

// Names the sounds of one vehicle.
class SoundController : public engine::Component {
    DESCRIBED(SoundController)

public:
    std::string blinkers; // key of the turn signal's sound
};

} // namespace Kordyn
