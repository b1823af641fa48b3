/*
 * Runs a fallen crate on this player's machine, from its appearance to its opening. The trigger
 * passes the car's entry to GetCrate, which plays the effects and tells the others at once, then
 * hands out the contents after openingTime. CrateOrders learns of the crate when it starts and
 * when it is fetched, by this player or by another.
 */
#include "game/progression/crates/drops/DropCrate.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/CrateOrders.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(DropCrate) {
    c.Base<DropObject>().FIELD(crateID).FIELD(textToShowOnClaim).FIELD(particles).METHOD(PLayParticles);
}
DESCRIBE(DropCrateTrigger) {
    c.Base<TriggerObject>();
}

void DropCrate::OnStarted() {
    CrateOrders::Recognise(*this);
    Moment::isOpenWorld.Changed.Add(this, [this](const bool&) { ShowWhereItOpens(); });
    Core::Config()->Patched.Add(this, &DropCrate::ShowWhereItOpens);
    ShowWhereItOpens();
}

void DropCrate::ShowWhereItOpens() {
    Object().SetActive(Moment::isOpenWorld && LootHandler::Knows(crateID));
}

void DropCrate::OnDestroyed() {
    // The claimant is still 0 when a crate vanishes without another player's claim, for instance
    // with its room. Its order then stays open, and the crate can fall again.
    if (claimant != 0) CrateOrders::WasFetched(this);
}

void DropCrate::GetCrate() {
    // The exchange returns the old flag, so a second entry during the opening time ends here.
    if (std::exchange(isClaimed, true)) return;
    PLayParticles();
    if (Handle<Animator> animator = GetBelow<Animator>()) animator->SetTrigger(ParameterId::Of("Open"));
    // Sent before the wait, because the receivers look for the claimant's car near the crate, and
    // MayRemove accepts only a claimant noted by then.
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            Multiplayer::MultiplayerMessageType::BoxClaimedMessage, Networking::myID(),
                            textToShowOnClaim, crateID);

    // Another player's claim may take the object away meanwhile.
    auto open = [id = crateID, object = Handle<SceneObject>(&Object()), self = Handle<DropCrate>(this)] {
        if (!LootHandler::Knows(id)) { // since he drove into it
            // The kind was taken out during the wait, so nothing is handed over and the crate can
            // be claimed again later.
            if (self) self->isClaimed = false;
            return;
        }
        CrateOrders::WasFetched(self);
        LootHandler::OpenCrate(id);
        OnCrateClaimed.Raise();
        if (object) Multiplayer::RoomCars::DestroyNetworkObject(object);
    };
    Core::TarselHost()->InvokeAfter(open, openingTime);
}

void DropCrate::PLayParticles() {
    if (particles) particles->Play();
}

bool DropCrateTrigger::isCurrentPlayerVehicle(const Collider& collider) const {
    Handle<CompoundVehicle> own = PlayersCar::Vehicle();
    // Without the check for an own car, a collider with no vehicle above it could equal the empty
    // handle.
    return own && collider.GetAbove<CompoundVehicle>() == own;
}

void DropCrateTrigger::CallTriggerEnter(Handle<Collider> other) {
    TriggerObject::CallTriggerEnter(other);
    GetAbove<DropCrate>()->GetCrate();
}

} // namespace Lotmark
