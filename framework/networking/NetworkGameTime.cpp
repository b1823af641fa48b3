/*
 * Turns the server clock and the round trips that one connection reports into seconds since the
 * start and an input delay.
 */
#include "framework/networking/NetworkGameTime.h"

#include "framework/networking/IConnection.h"
#include "framework/networking/Networking.h"

namespace Nembrio::Networking {

using namespace engine;

double NetworkGameTime::timestamp() const {
    // Unsigned subtraction survives a wrap of the counter: from 2147483647 to -2147483648 is 1 ms,
    // so 0.001 s.
    return std::int32_t(std::uint32_t(connection.GetServerTime()) - std::uint32_t(start)) * 0.001;
}

void NetworkGameTime::UpdateTimeModifier() {
    std::optional<float> slowest;
    for (const Ref<IPlayer>& player : connection.players()) {
        if (player->actorID() != connection.myID()) slowest = std::max(slowest.value_or(0), player->ping());
    }
    // Alone in the room, the delay stays as it was.
    if (!slowest) return;
    constexpr float margin = 1.5f;
    // Pings of 60 and 40 ms give 100 * 0.001 * 1.5 = 0.15 s.
    delay = std::min(maxInputDelay, (*slowest + float(connection.GetRoundTripTime())) * 0.001f * margin);
}

} // namespace Nembrio::Networking
