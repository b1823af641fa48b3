/*
 * Reactions of props to a contact: one shrinks an object over several frames, the others act at
 * once by detaching an object, playing particles or playing a clip. Each works on a handle set as
 * a field and does nothing if that is empty.
 */
#include "game/world/props/CollisionReactions.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/base/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScaleTransformOnCollision) {
    c.Base<Component>().FIELD(transformToScale);
}

DESCRIBE(ReleaseParentOnCollision) {
    c.Base<Component>().FIELD(transformToRelease);
}

DESCRIBE(EmitParticlesOnCollision) {
    c.Base<Component>().FIELD(particleSystem).FIELD(playOnce);
}

DESCRIBE(PlayAnimationOnCollision) {
    c.Base<Component>().FIELD(animation);
}

Routine ScaleTransformOnCollision::Shrink() {
    if (!transformToScale) co_return;
    Vector3 base = transformToScale->Transform().LocalScale();
    // The scale is taken from the starting size each time, so it falls evenly: half after 0.5 s,
    // exactly zero after one. The handle is tested again after each pause, as the object may be
    // gone by then.
    for (float share = 1; transformToScale && transformToScale->Transform().LocalScale().x > 0;) {
        share = std::max(share - FrameTime(), 0.0f);
        transformToScale->Transform().SetLocalScale(base * share);
        co_await NextFrame();
    }
    if (transformToScale) transformToScale->SetActive(false);
}

void ReleaseParentOnCollision::OnContactEnter(const Contact&) {
    if (!transformToRelease) return;
    transformToRelease->SetParent(nullptr);
    if (Handle<RigidBody> body = transformToRelease->Get<RigidBody>()) body->SetKinematic(false);
}

void EmitParticlesOnCollision::OnContactEnter(const Contact&) {
    // The first contact is noted even when playOnce is off, so switching it on later blocks the
    // next one.
    if (std::exchange(playedOnce, true) && playOnce) return;
    if (particleSystem) particleSystem->Play();
}

void PlayAnimationOnCollision::OnContactEnter(const Contact&) {
    // Contacts during playback are ignored, so the clip is not cut short.
    if (!animation || animation->IsPlaying()) return;
    animation->Rewind();
    animation->Play();
}

} // namespace Lotmark
