#pragma once

#include "engine/base/Matrix4.h"

#include <array>

namespace engine {

// The planes around a view; a point is inside where all of them are positive.
struct Frustum {
    std::array<Vector4, 6> planes;
    int count = 6;

    // Of a projection from the world. A shadow map takes what stands before its near plane too.
    static Frustum Of(const Matrix4& viewProjection, bool withNearPlane = true) {
        Matrix4 rows = viewProjection.Transposed();
        const auto& r = rows.columns;
        Frustum frustum{{r[3] + r[0], r[3] - r[0], r[3] + r[1], r[3] - r[1], r[3] - r[2], r[3] + r[2]}};
        frustum.count = withNearPlane ? 6 : 5;
        return frustum;
    }
};

} // namespace engine
