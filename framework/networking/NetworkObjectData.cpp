/*
 * Describes the fields of an object's state for reflection and tells usable poses from unusable
 * ones.
 */
#include "framework/networking/NetworkObjectData.h"

#include "engine/reflect/Describe.h"

namespace Nembrio::Networking {

using namespace engine;

DESCRIBE(NetworkObjectData) {
    c.FIELD(sendTimestamp).FIELD(reciveTimestamp).FIELD(position).FIELD(rotation);
    c.FIELD(velocity).FIELD(angularVelocity).FIELD(predictedPosition);
}

bool IsBelievablePose(const Vector3& position, const Quaternion& rotation) {
    constexpr float farthest = 100'000; // metres
    float square = Dot(rotation, rotation);
    // A NaN fails these comparisons and is refused; the lower bound keeps a later normalization
    // from dividing by nearly zero.
    return position.Length() <= farthest && square > 1e-8f && std::isfinite(square);
}

} // namespace Nembrio::Networking
