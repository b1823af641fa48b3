/*
 * Fades a traffic car in, tracks each frame whether it is seen, and hands it back to its manager.
 * A jammed car fades out in plain view and skips the frame's other steps; a crashed or stuck one
 * must first stay unseen for a while. Both ways end in DisableEntity.
 */
#include "game/world/traffic/TrafficCarBody.h"

#include "game/world/traffic/BaseTrafficManager.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficCarBody) {
    c.Base<Component>().FIELD(despawnAfterCrash).FIELD(invisibleTime).FIELD(fadeTime);
}

void TrafficCarBody::OnCreated() {
    car = GetAbove<TrafficCarBehaviour>();
    renderers = Object().GetAllBelow<Renderer>(true);
}

void TrafficCarBody::Appear() {
    unseenFor.reset();
    standingFor = 0;
    if (fadeTime > 0) Show(0);
}

void TrafficCarBody::OnFrame() {
    if (car->IsEnabled() && car->IsJammed() && MayGo()) return FadeAway();
    // A car whose jam clears halfway through fading climbs back from the alpha it had reached.
    if (alpha < 1) Show(alpha + Clock::UnscaledFrameTime() / fadeTime);
    isInView = std::ranges::any_of(renderers, &Renderer::IsVisible);
    // The exchange passes on the last frame's value while the field already holds the new one,
    // which reveals the moment of losing sight.
    RemoveWreck(std::exchange(visible, isInView || (car->isSeenByOthers && car->isSeenByOthers())));
}

void TrafficCarBody::Show(float newAlpha) {
    static const PropertyId alphaId = PropertyId::Of("_Alpha");
    alpha = std::min(newAlpha, 1.0f);
    fading.Clear();
    if (alpha < 1) fading.Set(alphaId, alpha);
    for (const Handle<Renderer>& renderer : renderers) renderer->SetOverrides(fading);
}

void TrafficCarBody::FadeAway() {
    Show(alpha - FrameTime() / fadeTime);
    if (alpha <= 0) car->manager->DisableEntity(*car);
}

// Not one whose standing a level has planned. Who was taken over from another player has no start.
bool TrafficCarBody::MayGo() const {
    if (!car->manager || car->manager->GameStateRecorderIsRewinding()) return false;
    const Ref<SpawnPoint>& start = car->routeWrapper->StartingSpawnPoint;
    return !start || start->spawnType == SpawnType::Optional;
}

// Adds frame time on every call, so call it once per frame; one faster frame restarts the minute.
bool TrafficCarBody::IsStuck() {
    constexpr float slow = 0.2f, longest = 60; // m/s, seconds
    standingFor = car->CurrentVelocity() < slow ? standingFor + FrameTime() : 0;
    return standingFor >= longest && MayGo();
}

void TrafficCarBody::RemoveWreck(bool wasVisible) {
    if (!car->IsEnabled()) return; // another player drives it
    const bool isStuck = IsStuck();
    if (visible || !despawnAfterCrash || !(car->Crashed || isStuck) || !car->manager)
        return unseenFor.reset();
    // A car that crashed unseen starts no count until it has been seen once or counts as stuck.
    if (wasVisible || (isStuck && !unseenFor)) unseenFor = 0;
    // While rewinding, the short circuit keeps the count frozen.
    if (!unseenFor || car->manager->GameStateRecorderIsRewinding() ||
        (*unseenFor += FrameTime()) < invisibleTime)
        return;
    Nembrio::Log::InfoFormat("<color=green>TrafficCarBody  DisableEntity {0} </color>", car->Object().Name());
    car->manager->DisableEntity(*car);
}

} // namespace TrafficSystem
