/*
 * Drives a bollard up and down as a small state machine. Trigger events request a change of
 * bollState, OnLateFrame does the moving frame by frame, and Halt ends or reverses a movement. An
 * opening waits until the player's car has stopped once, which firstCheck remembers. Requests have
 * no effect in isStopped; Restart or Show leads out of it. The audio source is static, so the
 * bollards share it, and it is moved to the one that starts it.
 */
#include "game/world/props/course/EntryBollardAnimator.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/triggers/VehicleActionTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(EntryBollardAnimator::BollardStartingSetting) {
    c.VALUE(open).VALUE(closed);
}
DESCRIBE(EntryBollardAnimator::AnimationStopSetting) {
    c.VALUE(open).VALUE(closed).VALUE(unrestricted);
}
DESCRIBE(EntryBollardAnimator) {
    c.Base<Component>().FIELD(speedMultiplier).FIELD(bollardObject).FIELD(stateOnStart);
    c.FIELD(animationStopState).FIELD(stopVelocity).FIELD(swapEnterExitBehaviour).FIELD(closePosition);
    c.FIELD(openPosition).FIELD(sound).FIELD(audioToPlay).FIELD(volume).FIELD(openPitch).FIELD(closePitch);
    c.FIELD(fadeOutLenght).METHOD(UpdateSoundVolume);
}

Ref<Nembrio::Audio::ICoreAudioSource> EntryBollardAnimator::audioSource;

bool EntryBollardAnimator::IsSoundPlaying() {
    return audioSource && audioSource->IsPlaying();
}

void EntryBollardAnimator::UpdateSoundVolume() {
    if (audioSource) audioSource->SetVolume(volume);
}

void EntryBollardAnimator::OnStarted() {
    Restart();
    GameplayEvents::GameRestart.Add(this, &EntryBollardAnimator::Restart);
    if (!sound) return;
    sound->spatialBlend = 1;
    sound->minDistance = 2;
    sound->maxDistance = 20;
}

void EntryBollardAnimator::Restart() {
    bool isOpen = stateOnStart == BollardStartingSetting::open;
    bollState = isOpen ? BollardAnimState::isOpen : BollardAnimState::isClosed;
    bollardObject->Transform().SetLocalPosition(SpaceAxis::Y, isOpen ? openPosition : closePosition);
    firstCheck = false;
    collidersInside.Clear();
}

EntryBollardAnimator::Pose EntryBollardAnimator::Present() const {
    return {bollState, firstCheck, bollardObject->Transform().LocalPosition().y};
}

void EntryBollardAnimator::Show(const Pose& pose) {
    bollState = pose.state;
    firstCheck = pose.hasCarStood;
    bollardObject->Transform().SetLocalPosition(SpaceAxis::Y, pose.height);
}

void EntryBollardAnimator::OnTriggerEnter(Handle<Collider> other) {
    if (!IsOnVehicleLayer(*other)) return;
    collidersInside.Enter(*this, other);
    swapEnterExitBehaviour ? RequestClosing() : RequestOpening();
}

void EntryBollardAnimator::OnTriggerExit(Handle<Collider> other) {
    if (collidersInside.Leave(*this, other)) swapEnterExitBehaviour ? RequestOpening() : RequestClosing();
}

void EntryBollardAnimator::RequestOpening() {
    using enum BollardAnimState;
    // A closing bollard turns back only if the car stands at this moment. Otherwise the request is
    // dropped, and OnLateFrame asks again once the bollard is closed, unless enter and exit are
    // swapped.
    if (bollState == isClosing && IsCarStopped())
        Halt(isOpening);
    else if (bollState == isClosed)
        bollState = animationStopState == AnimationStopSetting::closed ? isStopped : isOpening;
}

void EntryBollardAnimator::RequestClosing() {
    using enum BollardAnimState;
    // The car's speed does not matter here. If the bollard had not moved yet, MoveTowards finds it
    // at its goal in the next step.
    if (bollState == isOpening)
        Halt(isClosing);
    else if (bollState == isOpen)
        bollState = animationStopState == AnimationStopSetting::open ? isStopped : isClosing;
}

void EntryBollardAnimator::OnLateFrame() {
    using enum BollardAnimState;
    if (Moment::isCarPaused || Moment::isRewinding) return; // a car that is held has not stopped
    if (bollState == isOpening) {
        // Once the car has stopped, the opening goes on even if the car rolls again.
        firstCheck = firstCheck || IsCarStopped();
        if (firstCheck && MoveTowards(openPosition, openPitch)) Halt(isOpen);
    } else if (bollState == isClosing && MoveTowards(closePosition, closePitch)) {
        // Has to come before the request below: from isClosed, RequestOpening does not ask whether
        // the car stands at this moment.
        Halt(isClosed);
        // Else who drove up while it rose would wait before it for ever.
        if (collidersInside.First() && !swapEnterExitBehaviour) RequestOpening();
    }
}

bool EntryBollardAnimator::MoveTowards(float goal, float pitch) {
    Hum(pitch);
    engine::Transform& bollard = bollardObject->Transform();
    // The speed is a share of the whole way: 0.2 * 0.866 is about 0.17 per second, so the way
    // takes five seconds whatever its length.
    float step = FrameTime() * speedMultiplier * std::abs(openPosition - closePosition);
    float left = goal - bollard.LocalPosition().y;
    bool arrives = std::abs(left) <= step;
    // The term goal - left is the present height. The last step lands exactly on the goal instead
    // of passing it; x and z are set to 0.
    bollard.SetLocalPosition({0, arrives ? goal : goal - left + std::copysign(step, left), 0});
    return arrives;
}

void EntryBollardAnimator::Halt(BollardAnimState state) {
    bollState = state;
    firstCheck = false;
    if (IsSoundPlaying()) audioSource->FadeOut(fadeOutLenght);
}

void EntryBollardAnimator::Hum(float pitch) {
    if (audioToPlay.empty()) return;
    if (!audioSource || !audioSource->Clip()) // it goes with the level of the bollard that made it
        audioSource = Core::Audio()->GetAudioSource(audioToPlay, Object().CreateChild("audio"));
    if (!audioSource) return;
    audioSource->SetPitch(pitch);
    // While it plays, only the pitch is renewed and the source stays where it was started.
    if (audioSource->IsPlaying()) return;
    if (Handle<SceneObject> speaker = audioSource->PivRel())
        speaker->Transform().SetPosition(Transform().Position());
    UpdateSoundVolume();
    audioSource->Play();
}

bool EntryBollardAnimator::IsCarStopped() const {
    Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    // Without a car or its body the velocity is zero, which counts as stopped.
    Vector3 v = car && car->Body() ? car->Body()->Velocity() : Vector3();
    // Each axis is tested alone: 0.15 along both x and z passes, although the speed is then about
    // 0.21.
    return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)}) <= stopVelocity;
}

} // namespace Lotmark
