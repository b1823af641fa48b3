#pragma once

#include "framework/networking/NetworkInputData.h"

namespace Lotmark::Multiplayer {

// What a player does at the wheel, as it travels.
class MultiplayerCarControllerInput final : public Nembrio::Networking::NetworkInputData {
    DESCRIBED(MultiplayerCarControllerInput)

public:
    // In the order of their bits.
    bool braking = false;
    bool accelerate = false;
    bool leftBlinker = false;
    bool rightBlinker = false;
    bool emergencyLight = false;
    bool headLights = false;

    int GetCompressedInput() const override;
    void DecompressInput(int compressed) override;
    std::string ToString() const;
};

} // namespace Lotmark::Multiplayer
