#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

class Drivetrain;

// Has the automatic gearbox beside it shift early while the driver asks for little. With the pedal down it
// shifts where its profile says.
class ShiftPoints final : public engine::Component {
    DESCRIBED(ShiftPoints)

public:
    float gentlestUp = 0.42f; // shares of the profile's engine speeds
    float gentlestDown = 0.5f;

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    // A field of the drivetrain. What others write into it, such as a new profile, is what counts from then
    // on.
    struct Point {
        float full = 0; // rpm
        float set = 0;

        void Set(float& field, float share);
    };

    engine::Handle<Drivetrain> drivetrain;
    Point up, down;
    // As the driver has held it lately, 0 to 1. A short tap is no reason for a lower gear.
    float pedal = 0, steadyPedal = 0;
};

} // namespace Kordyn
