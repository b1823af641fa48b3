#pragma once

#include "engine/base/Color.h"

namespace Kordyn {

// Smoke or dust of a skidding wheel: a component below the wheel, if it has one.
class ISkidParticles {
public:
    virtual ~ISkidParticles() = default;

    // These replace the values of a ground that allows it.
    bool overrideSettings = false;
    int skidMarkThreshold = 1; // m/s of slip
    int skidSmokeThreshold = 1;
    engine::Color skidMarkColor = engine::Color::White();

    virtual void Play(int index) = 0;
    virtual void Emit(int amount, float kmh) = 0;
    virtual void Stop() = 0;
};

} // namespace Kordyn
