#include "game/missions/ui/SharedCountdown.h"

#include "framework/networking/Networking.h"

#include <cmath>
#include <optional>

namespace Lotmark {

namespace Networking = Nembrio::Networking;

namespace {

// None unless it is a time that a player can have meant.
std::optional<double> StartTimeOfRoom(const std::string& key, float maxSeconds) {
    constexpr float rounding = 0.05f; // seconds that a float may be off after hours in a room
    float time = Networking::GetRoomProperty(key).Or(NAN);
    if (!std::isfinite(time) || time - Networking::timestamp() > maxSeconds + rounding) return std::nullopt;
    return time;
}

} // namespace

SharedCountdown::SharedCountdown(std::string propertyKey, float minSeconds, float maxSeconds)
    : key(std::move(propertyKey)), maxSeconds(maxSeconds) {
    double now = Networking::timestamp();
    std::optional<double> agreed = StartTimeOfRoom(key, maxSeconds);
    startTime = !agreed || *agreed < now ? now + maxSeconds : std::max(*agreed, now + minSeconds);
    if (startTime != agreed) Networking::SetRoomProperty(key, float(startTime));
}

double SharedCountdown::TimeToStart() const {
    return startTime - Networking::timestamp();
}

void SharedCountdown::Follow() {
    startTime = StartTimeOfRoom(key, maxSeconds).value_or(startTime);
}

} // namespace Lotmark
