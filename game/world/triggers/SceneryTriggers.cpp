/*
 * Lets a text, fireworks and a crane answer the colliders that pass them. TextTrigger listens to
 * the events of a separate TriggerObject, while the other two get the trigger calls themselves.
 * Fireworks and crane pass over trailers, so that a car with one in tow counts once.
 */
#include "game/world/triggers/SceneryTriggers.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/world/triggers/TriggerObject.h"
#include "game/world/triggers/VehicleActionTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TextTrigger) {
    c.Base<Component>().FIELD(trigger);
}
DESCRIBE(FireworksTrigger) {
    c.Base<Component>().FIELD(fireworksAnim1).FIELD(fireworksAnim2).FIELD(fireworksSounds);
}
DESCRIBE(BridgeTrigger) {
    c.Base<Component>();
}

void TextTrigger::OnStarted() {
    // The object needs a label below it with an effect beside that label, since both are used at
    // once. The reset comes before the check of the trigger, so a text without one is reset too.
    fontAnimation = GetBelow<Nembrio::UI::Label>()->Get<Nembrio::Effects::Effect>();
    fontAnimation->ResetEffect();
    if (!trigger) return;
    trigger->TriggerEnter.Add(this, &TextTrigger::FadeIn);
    trigger->TriggerExit.Add(this, &TextTrigger::FadeOut);
}

void TextTrigger::FadeIn(Handle<Collider> visitor) {
    if (IsOnVehicleLayer(*visitor) && fontAnimation->IsActive()) fontAnimation->Play();
}

void TextTrigger::FadeOut(Handle<Collider> visitor) {
    if (IsOnVehicleLayer(*visitor) && fontAnimation->IsActive()) fontAnimation->PlayReverse();
}

void FireworksTrigger::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &FireworksTrigger::PutOut);
}

void FireworksTrigger::PutOut() {
    // Visitors from before the load are forgotten, or a car that never left the zone would keep it
    // occupied and the next arrival would set off nothing.
    inZone.Clear();
    for (const Handle<ParticleSystem>& rockets : {fireworksAnim1, fireworksAnim2}) {
        rockets->Stop();
        rockets->Clear();
    }
}

void FireworksTrigger::OnTriggerEnter(Handle<Collider> other) {
    // Enter comes last because it records the visitor: trailers and colliders of other layers must
    // not occupy the zone.
    if (!IsOnVehicleLayer(*other) || other->GetAbove<Trailer>() || !inZone.Enter(*this, other)) return;
    fireworksAnim1->Play();
    fireworksAnim2->Play();
    Bang();
}

void FireworksTrigger::Bang() {
    Handle<AudioSource> source = Get<AudioSource>();
    if (!source || fireworksSounds.empty()) return;
    // The upper bound is not drawn itself: four sounds give 3 choices, the indices 0 to 2. The max
    // keeps one choice, index 0, for a single sound.
    int choices = std::max(int(fireworksSounds.size()) - 1, 1);
    source->group = Core::Audio()->GroupOf(Nembrio::Audio::SoundType::Sfx);
    source->Stop();
    source->SetClip(fireworksSounds[std::size_t(Random::Shared().Range(0, choices))]);
    source->Play();
}

void BridgeTrigger::OnStarted() {
    // If the scene has no such object, craneAnim stays empty and both trigger handlers return at
    // once.
    if (Handle<SceneObject> crane = scenes.FindObject("DzwigAnim")) craneAnim = crane->Get<ClipPlayer>();
}

void BridgeTrigger::OnTriggerEnter(Handle<Collider> other) {
    // The load is lowered only out of "idle", so further colliders of the same car do not restart
    // the clip.
    if (!craneAnim || other->GetAbove<Trailer>() || !craneAnim->IsPlaying("idle")) return;
    craneAnim->Stop();
    craneAnim->Play("down");
}

void BridgeTrigger::OnTriggerExit(Handle<Collider> other) {
    if (!craneAnim || other->GetAbove<Trailer>() || craneAnim->IsPlaying("down")) return;
    craneAnim->Play("up");
    // The queued "idle" follows once "up" has ended, and OnTriggerEnter needs it before it lowers
    // the load again.
    craneAnim->Queue("idle");
}

} // namespace Lotmark
