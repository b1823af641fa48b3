#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {
class Axles;
class CarDynamics;
} // namespace Kordyn

namespace Lotmark {

// Brakes the trailer on its object as the driver of the cab does, so that it neither pushes the cab round nor
// drags it downhill.
class TrailerBrakes : public engine::Component {
    DESCRIBED(TrailerBrakes)

public:
    engine::Handle<Kordyn::CarDynamics> cab;

    void OnCreated() override;
    void OnPhysicsStep() override;

private:
    engine::Handle<Kordyn::Axles> axles;
};

} // namespace Lotmark
