#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
class ParticleSystem;
} // namespace engine

// What a prop may do when a body runs into its collider.
namespace Lotmark {

// Something shrinks away within a second.
class ScaleTransformOnCollision final : public engine::Component {
    DESCRIBED(ScaleTransformOnCollision)

public:
    engine::Handle<engine::SceneObject> transformToScale;

    void OnContactEnter(const engine::Contact&) override { Start(Shrink()); }

private:
    engine::Routine Shrink();
};

// Something comes off. If it has a body, it falls.
class ReleaseParentOnCollision final : public engine::Component {
    DESCRIBED(ReleaseParentOnCollision)

public:
    engine::Handle<engine::SceneObject> transformToRelease;

    void OnContactEnter(const engine::Contact&) override;
};

// Particles fly.
class EmitParticlesOnCollision final : public engine::Component {
    DESCRIBED(EmitParticlesOnCollision)

public:
    engine::Handle<engine::ParticleSystem> particleSystem;
    bool playOnce = false;

    void OnContactEnter(const engine::Contact&) override;

private:
    bool playedOnce = false;
};

// A clip plays to its end.
class PlayAnimationOnCollision final : public engine::Component {
    DESCRIBED(PlayAnimationOnCollision)

public:
    engine::Handle<engine::ClipPlayer> animation;

    void OnContactEnter(const engine::Contact&) override;
};

} // namespace Lotmark
