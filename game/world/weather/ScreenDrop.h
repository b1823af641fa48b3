#pragma once

#include "engine/render/Overrides.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace Weather {

class RainSystem;

// A drop before the camera, which the wind of the drive pushes outwards while it fades.
class ScreenDrop : public engine::Component {
    DESCRIBED(ScreenDrop)

public:
    virtual void Initialize(const RainSystem& rain);
    virtual void Spawn(const engine::Vector3& localPosition);
    void DisableDrop();
    bool IsAlive() const { return isAlive; }
    void Advance(float carSpeed); // by a frame; metres per second

protected:
    void Appear(const engine::Vector3& localPosition);

    float lifeTime = 1; // seconds
    float minScale = 1;
    float maxScale = 1;

private:
    engine::Handle<engine::Renderer> renderer;
    engine::Overrides look;
    engine::Color color;
    float dropSlip = 0;
    bool isAlive = false;
    float currentTime = 0; // share of its life
    float randomTime = 0;  // seconds that it lives longer
    engine::Vector3 slip;  // for each metre that the car drives
};

// A drop on the windscreen. It only sinks, and whatever touches it wipes it away.
class GlassDrop final : public ScreenDrop {
    DESCRIBED(GlassDrop)

public:
    void Initialize(const RainSystem& rain) override;
    void Spawn(const engine::Vector3& localPosition) override { Appear(localPosition); }

    void OnTriggerEnter(engine::Handle<engine::Collider>) override { DisableDrop(); }
};

} // namespace Weather
