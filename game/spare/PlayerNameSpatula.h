#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Asks a player who has never chosen a name for one.
class PlayerNameSpatula final : public engine::Component {
    DESCRIBED(PlayerNameSpatula)

public:
    std::string ChooseNameWindowKey;

    void OnStarted() override;
};

} // namespace Lotmark
