#pragma once

#include "game/world/triggers/WaypointVisual.h"

namespace engine {
class ParticleSystem;
}

namespace Lotmark {

class ColorPropertyBlock;

// A mark that takes colour and visibility through the ColorPropertyBlock on or below it, if it has one, and
// may go with a burst.
class ParticleWaypointVisual : public WaypointVisual {
    DESCRIBED(ParticleWaypointVisual)

public:
    engine::Handle<ColorPropertyBlock> propertyBlock; // none: it is looked for
    engine::Handle<engine::ParticleSystem> particles; // fly when it is left behind

    void SetShown(bool shown) override;
    void Deactivate() override;

    void OnCreated() override;

protected:
    void ApplyVisibility() override;
    void ApplyColor() override;

private:
    engine::Routine HideAfterBurst();

    engine::RunningRoutine hiding;
};

// Is made for a size of 1, whatever its meshes measure.
class EmptyWaypointVisual final : public ParticleWaypointVisual {
    DESCRIBED(EmptyWaypointVisual)

    engine::Vector3 ScaleFor(const engine::Vector3& size) const override { return size; }
};

// Keeps its height.
class SimpleWaypointVisual final : public ParticleWaypointVisual {
    DESCRIBED(SimpleWaypointVisual)

    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;
};

// A low dome. It is asked for a radius.
class SphereWaypointVisual final : public ParticleWaypointVisual {
    DESCRIBED(SphereWaypointVisual)

    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;
};

// Its height follows its width.
class AnimatedWaypointVisual final : public ParticleWaypointVisual {
    DESCRIBED(AnimatedWaypointVisual)

    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;
};

// A flat picture that turns a little when the camera would see it edge on.
class SlimWaypointVisual final : public ParticleWaypointVisual {
    DESCRIBED(SlimWaypointVisual)

public:
    bool IsShown() const override { return IsEnabled(); }
    void SetShown(bool shown) override { SetEnabled(shown); }
    void UpdateRotation(const engine::Vector3& cameraPosition);

    void OnStarted() override;
    void OnLateFrame() override;

private:
    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;

    float maxAngle = 0; // degrees
    engine::Quaternion baseRotation;
};

// The line on the ground round a bay.
class FrameVisual final : public ParticleWaypointVisual {
    DESCRIBED(FrameVisual)

    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;
    float Lift() const override { return 0; }
};

} // namespace Lotmark
