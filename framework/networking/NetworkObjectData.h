#pragma once

#include "engine/base/Quaternion.h"

namespace Nembrio::Networking {

// One state of a networked object, received or predicted.
struct NetworkObjectData {
    float sendTimestamp = 0;   // seconds of the shared clock at which its controller took it
    float reciveTimestamp = 0; // and at which it arrived here
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 velocity;        // m/s
    engine::Vector3 angularVelocity; // radians per second
    engine::Vector3 predictedPosition;

    NetworkObjectData GetCopy() const { return *this; }
    void CopyTo(NetworkObjectData& destination) const { destination = *this; }
};

// Whether an object may be put there at another player's word: within 100 km, and turned by something that
// can be brought to length 1.
bool IsBelievablePose(const engine::Vector3& position, const engine::Quaternion& rotation);

} // namespace Nembrio::Networking
