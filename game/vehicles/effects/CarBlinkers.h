#pragma once

#include "engine/render/Overrides.h"
#include "engine/scene/Component.h"

namespace engine {
class LensFlare;
class Renderer;
} // namespace engine
namespace Lotmark {
class Car;
}

namespace Kordyn {

// Blinks the indicators of the car on its object and of its trailer, and lets its head lights glare. A switch
// counts from the next moment at which the indicators are dark.
class CarBlinkers final : public engine::Component {
    DESCRIBED(CarBlinkers)

public:
    using Lamps = std::vector<engine::Handle<engine::Renderer>>;
    using Flares = std::vector<engine::Handle<engine::LensFlare>>;

    Lamps leftLamps; // they get "_Color" and "_Intensity"
    Lamps rightLamps;
    // The brightness that the first of a list has at first is the list's full one.
    Flares leftFlares;
    Flares rightFlares;
    Flares frontFlares;

    float FrontStrength() const { return frontStrength; } // follows the switch; 1 at its level 2
    // Where its object has no Car to ask. This counts at once.
    void Switch(bool blinksLeft, bool blinksRight, int frontLights);
    void HandleSteeringChange(const bool& isReversed) { reverseSteering = isReversed; }

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    struct Side {
        bool isOn = false; // in this cycle
        float fullFlare = 0;
        float shown = -1; // the level that its lamps have
        engine::Overrides values;
    };

    float AdvanceCycle();
    void ReadSwitches();
    static void ShowLamps(Side& side, const Lamps& lamps, float level);

    engine::Handle<Lotmark::Car> car;
    bool reverseSteering = false; // the sides are swapped
    float cycleTime = 0;          // seconds since the lamps went dark
    Side left;
    Side right;
    int frontLevel = 0;
    float fullFrontFlare = 0;
    float frontStrength = 0;
    float frontVelo = 0;
};

} // namespace Kordyn
