#pragma once

#include "engine/scene/Component.h"
#include "game/world/roads/ISpeedSign.h"

namespace engine {
class WorldText;
}

namespace TrafficSystem {

// Shows a limit in the player's unit.
class SpeedSign final : public engine::Component, public ISpeedSign {
    DESCRIBED(SpeedSign)

public:
    engine::Handle<engine::WorldText> text;
    int speed = 0; // km/h

    void SetSpeedText(int kmh) override;

    void OnCreated() override;

private:
    void UpdateText();
};

} // namespace TrafficSystem
