#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// For trying a level out: the gameplay state will begin in this one with this car, whatever the level asks of
// the player.
class SetLevel final : public engine::Component {
    DESCRIBED(SetLevel)

public:
    std::string levelName;
    std::string carID;
    bool disableMultiplayer = false;

    void OnCreated() override;
};

} // namespace Lotmark
