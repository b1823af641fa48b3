#pragma once

#include "framework/core/services/CoreService.h"

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// Tells the room when the player's horn and siren sound. Without a car in a room it does nothing.
class MultiplayerSoundController final : public Nembrio::CoreService {
    DESCRIBED(MultiplayerSoundController)

public:
    // Properties of the player.
    static constexpr std::string_view HornKey = "CarHornIsPlaying";
    static constexpr std::string_view SirenKey = "CarSirenIsPlaying";

    static engine::Handle<MultiplayerCarController> CarController(); // of the vehicle that he drives
    static bool SoundStateConditionsMet();

    static void EnableHorn();
    static void DisableHorn();
    static void ToggleSirenState();
    static void DisableSiren();

protected:
    void Initialize() override;
    void Deinitialize() override { awaitingVehicle.End(); }

private:
    engine::Subscription awaitingVehicle;
};

} // namespace Lotmark::Multiplayer
