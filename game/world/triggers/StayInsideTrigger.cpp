/*
 * Measures how long the player's car stands still inside the trigger and calls CallTimerEnd once
 * per visit when the configured time is reached. Entering resets the count and shows the ring,
 * staying advances it, and leaving hides the ring. The progress goes through the temporary
 * property named by missionTimer, to which the slider of the ring is bound.
 */
#include "game/world/triggers/StayInsideTrigger.h"

#include "engine/physics/Collider.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/SliderSmartPropertyBinder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StayInsideTrigger) {
    c.Base<TriggerObject>().FIELD(missionTimer);
}

void StayInsideTrigger::OnCreated() {
    TriggerObject::OnCreated();
    progress = Core::Data()->GetTemporaryProperty<float>(missionTimer);
    TriggerEnter.Add(this, &StayInsideTrigger::HandleTriggerEnter);
    TriggerStay.Add(this, &StayInsideTrigger::HandleTriggerStay);
    TriggerExit.Add(this, &StayInsideTrigger::HandleTriggerExit);
}

bool StayInsideTrigger::IsStopped() {
    constexpr float standing = 0.22f; // m/s
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    return vehicle && vehicle->Velocity() < standing;
}

void StayInsideTrigger::HandleTriggerEnter(Handle<Collider>) {
    timeEndHandled = false;
    timeToStart = MiscConfigNode::Config()->TimeToWaitInTrigger;
    timeStood = 0;
    progress->SetValue(0);
    ShowRing();
}

// Every collider inside is told at each step, and the wait must advance once.
void StayInsideTrigger::HandleTriggerStay(Handle<Collider> other) {
    constexpr float rounding = 1e-4f; // seconds
    // Moving pauses the wait and does not reset it: a car that stood for 1 s, rolled on and
    // stopped again inside continues from 1 s.
    if (other != ActiveCollider() || timeEndHandled || !IsStopped()) return;
    timeStood += FrameTime();
    // Summed frame times can fall just short of the goal, so with a wait of 2 s a sum of 1.99995
    // already counts as done. A wait of zero ends at the first step, before any division by it.
    if (timeStood + rounding < timeToStart) return progress->SetValue(timeStood / timeToStart);
    progress->SetValue(0);
    // The visit is marked as done before CallTimerEnd, so that whatever this sets off finds the
    // wait closed and the ring hidden.
    timeEndHandled = true;
    HideRing();
    CallTimerEnd();
}

void StayInsideTrigger::HandleTriggerExit(Handle<Collider>) {
    HideRing();
}

void StayInsideTrigger::ShowRing() {
    auto ring = Core::UI()->GetWindow<Nembrio::UI::Window>(windowKey);
    // Without the window the wait runs on all the same, only unseen.
    if (!ring) return;
    if (auto binder = ring->GetBelow<FloatSliderSmartPropertyBinder>(true))
        binder->BindSliderToProperty(progress);
    window = ring;
    window->Show();
}

void StayInsideTrigger::HideRing() {
    // The end of the wait and the exit both come here. The first call empties the handle, so the
    // second hides nothing.
    if (auto ring = std::exchange(window, nullptr)) ring->Hide();
}

} // namespace Lotmark
