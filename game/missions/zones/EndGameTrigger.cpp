/*
 * Starts a rewind when the player's own car enters the area. The handler opens it with the time
 * that the car's recorder proposes, and a routine then waits until recording goes on and drops the
 * visit, so that the trigger can work again.
 */
#include "game/missions/zones/EndGameTrigger.h"

#include "engine/physics/Collider.h"
#include "framework/networking/NetworkingView.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(EndGameTrigger) {
    c.Base<TriggerObject>();
}

void EndGameTrigger::OnCreated() {
    TriggerObject::OnCreated();
    // The handler is virtual, so a derived class that overrides it is called through this same
    // subscription.
    TriggerEnter.Add(this, &EndGameTrigger::HandleTriggerEnter);
}

bool EndGameTrigger::isCurrentPlayerVehicle(const Collider& collider) const {
    auto view = collider.GetAbove<Nembrio::Networking::NetworkingView>();
    // In addition to the base test, the car needs a networking view above the collider, and that
    // view must be the player's own.
    return TriggerObject::isCurrentPlayerVehicle(collider) && view && view->isMine();
}

void EndGameTrigger::HandleTriggerEnter(Handle<Collider>) {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    auto past = vehicle ? vehicle->Get<KordynStateRecorder>() : nullptr;
    if (!UITimeRewindHud::IsFree()) UITimeRewindHud::NameCause("UIFailScreenCourse");
    // Without a vehicle or its recorder, 0 seconds are asked for.
    UITimeRewindHud::OpenUnasked(past ? past->SecondsToStoppingRoom() : 0);
    Start(RearmAfterRewind());
}

// The rewind may carry the car out without an exit.
Routine EndGameTrigger::RearmAfterRewind() {
    // The rewind gets a frame to leave the Recording state; otherwise the loop below could end
    // before it has begun.
    co_await NextFrame();
    while (BaseGameRecorder::Instance() &&
           BaseGameRecorder::Instance()->recorderState != RecorderState::Recording)
        co_await NextFrame();
    DropVisit();
}

} // namespace Lotmark
