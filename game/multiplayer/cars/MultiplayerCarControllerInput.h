#pragma once

#include "framework/networking/NetworkInputData.h"

namespace Lotmark::Multiplayer {

// What a player does at the wheel, as it travels.
class MultiplayerCarControllerInput final : public Nembrio::Networking::NetworkInputData {
    DESCRIBED(MultiplayerCarControllerInput)

public:
    int GetCompressedInput() const override { return packed; }
    void DecompresInput(int compressed) override { packed = compressed; }

private:
    int packed = 0;
};

} // namespace Lotmark::Multiplayer
