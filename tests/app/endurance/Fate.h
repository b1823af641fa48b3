#pragma once

#include "engine/base/Random.h"
#include "tests/support/player/Player.h"

namespace Lotmark {

// What befalls a player without his doing, at any moment: his window is resized or minimised, his gamepad
// runs out, the machine stalls or its clock is set, somebody chooses another language or quality.
class Fate {
public:
    static std::string Strike(Player& player, engine::Random& chance); // says what has happened
};

} // namespace Lotmark
