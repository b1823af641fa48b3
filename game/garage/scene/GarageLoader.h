#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Garage {

// Leads from the menu state into the game.
class GarageLoader final : public engine::Component {
    DESCRIBED(GarageLoader)

public:
    inline static std::function<bool()> SkipGarage; // may be none: whether the next garage is passed by

    void StartGame();

    void OnCreated() override;

private:
    engine::Routine StartAfterSwitch();
};

} // namespace Lotmark::Garage
