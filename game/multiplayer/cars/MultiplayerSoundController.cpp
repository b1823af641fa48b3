/*
 * Keeps the state of the player's horn and siren in his player properties and sends it to the
 * others in the room. Reading and telling share one condition: he must be driving a networked car
 * of his own.
 */
#include "game/multiplayer/cars/MultiplayerSoundController.h"

#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerSoundController) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// Empty when the condition fails or the key was never told; a told false is a value.
std::optional<bool> ToldSound(std::string_view key) {
    if (!MultiplayerSoundController::SoundStateConditionsMet()) return std::nullopt;
    Networking::Value told = Networking::myPlayer()->GetPlayerProperty(key);
    return told.IsNone() ? std::nullopt : std::optional(told.Or(false));
}

void TellSound(std::string_view key, MultiplayerMessageType message, bool isOn) {
    if (!MultiplayerSoundController::SoundStateConditionsMet()) return;
    // The property is what ToldSound reads later; the message names the car by its view.
    Networking::myPlayer()->SetPlayerProperty(key, isOn);
    Networking::SendMessage(Networking::NetworkTargets::Others, true, message,
                            MultiplayerSoundController::CarController()->view->viewID(), isOn);
}

} // namespace

void MultiplayerSoundController::Initialize() {
    awaitingVehicle = GameplayEvents::VehicleLoaded.Add([] {
        DisableSiren();
        DisableHorn(); // it may have gone with the car, or a lost line, while he held it
    });
}

Handle<MultiplayerCarController> MultiplayerSoundController::CarController() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    return vehicle ? vehicle->Get<MultiplayerCarController>() : nullptr;
}

bool MultiplayerSoundController::SoundStateConditionsMet() {
    // The car may be null, so it is tested before IsMine.
    return CarController() && CarController()->IsMine() && Networking::myPlayer();
}

void MultiplayerSoundController::EnableHorn() {
    TellSound(HornKey, MultiplayerMessageType::PlayerHornMessage, true);
}

void MultiplayerSoundController::DisableHorn() {
    // Tests whether anything was told, not whether it was true: a horn already off is told off
    // again.
    if (ToldSound(HornKey)) TellSound(HornKey, MultiplayerMessageType::PlayerHornMessage, false);
}

void MultiplayerSoundController::ToggleSirenState() {
    // Does nothing until the key exists. DisableSiren, run when a vehicle loads, can write that
    // first false, which this then flips to true.
    if (std::optional<bool> isOn = ToldSound(SirenKey))
        TellSound(SirenKey, MultiplayerMessageType::PlayerSirenMessage, !*isOn);
}

void MultiplayerSoundController::DisableSiren() {
    TellSound(SirenKey, MultiplayerMessageType::PlayerSirenMessage, false);
}

} // namespace Lotmark::Multiplayer
