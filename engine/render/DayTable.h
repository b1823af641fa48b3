#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"
#include "engine/scene/Resources.h"

#include <vector>

namespace engine {

// What lights a scene under the open sky. All are amounts of light.
struct DayLight {
    Vector3 sun;                        // or moon
    Vector3 above, below;               // what reaches the shade from the sky and from the ground
    Vector3 top, middle, edge, sunSide; // of the sky; the last one is its edge towards the sun
};

// The light at a height of the sun, as artists write it.
struct DayRow {
    float height = 1; // y of the way towards the sun
    Vector3 sun = Vector3::One(), above = Vector3::One(), below = Vector3::One();
    Color top, middle, edge, sunSide; // as they are seen
};

// The light from midnight to noon, read from content/Weather/Day.
class DayTable final : public Resource {
    DESCRIBED(DayTable)

public:
    static constexpr float moonrise = -0.11f; // height of the sun below which the moon shines in its place

    static const DayTable& Get();
    // `clouds`: 0 for a clear sky to 1 for a storm.
    DayLight At(float height, float clouds) const;

    std::vector<DayRow> rows; // the lowest first
};

} // namespace engine
