/*
 * Packs the six driving flags into one int and unpacks them again, one bit each.
 */
#include "game/multiplayer/cars/MultiplayerCarControllerInput.h"

#include "engine/base/Format.h"

namespace Lotmark::Multiplayer {

DESCRIBE(MultiplayerCarControllerInput) {
    c.Base<Nembrio::Networking::NetworkInputData>();
}

int MultiplayerCarControllerInput::GetCompressedInput() const {
    // Accelerating with the left blinker on gives 2 + 4 = 6.
    return braking | accelerate << 1 | leftBlinker << 2 | rightBlinker << 3 | emergencyLight << 4 |
           headLights << 5;
}

void MultiplayerCarControllerInput::DecompressInput(int compressed) {
    // The lowest bit is taken first, so this list must keep the order of the shifts above.
    for (bool* flag : {&braking, &accelerate, &leftBlinker, &rightBlinker, &emergencyLight, &headLights}) {
        *flag = compressed & 1;
        compressed >>= 1;
    }
}

std::string MultiplayerCarControllerInput::ToString() const {
    return engine::Format("accelerate: {0} breaking: {1} leftBlinker: {2} rightBlinker {3}", accelerate,
                          braking, leftBlinker, rightBlinker);
}

} // namespace Lotmark::Multiplayer
