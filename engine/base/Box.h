#pragma once

#include "engine/base/Matrix4.h"
#include "engine/base/Ray.h"

#include <optional>

namespace engine {

// A box along the axes, by its centre and its full size: the bounds of something.
struct Box {
    Vector3 centre;
    Vector3 size;

    static constexpr Box FromMinMax(const Vector3& min, const Vector3& max) {
        return {(min + max) * 0.5f, max - min};
    }

    constexpr Vector3 Extents() const { return size * 0.5f; }
    constexpr Vector3 Min() const { return centre - Extents(); }
    constexpr Vector3 Max() const { return centre + Extents(); }

    // Grows until the point or box lies inside.
    constexpr void Encapsulate(const Vector3& point) {
        *this = FromMinMax(engine::Min(Min(), point), engine::Max(Max(), point));
    }
    constexpr void Encapsulate(const Box& box) {
        *this = FromMinMax(engine::Min(Min(), box.Min()), engine::Max(Max(), box.Max()));
    }
    // Grows the size by this much on each axis.
    constexpr void Expand(float amount) { size += Vector3{amount, amount, amount}; }

    constexpr Vector3 ClosestPoint(const Vector3& p) const {
        return engine::Max(Min(), engine::Min(Max(), p));
    }
    constexpr bool Contains(const Vector3& p) const { return ClosestPoint(p) == p; }
    constexpr bool Intersects(const Box& o) const {
        Vector3 a = Min(), b = Max(), c = o.Min(), d = o.Max();
        return a.x <= d.x && c.x <= b.x && a.y <= d.y && c.y <= b.y && a.z <= d.z && c.z <= b.z;
    }
    // The distance at which the ray enters, 0 from inside.
    constexpr std::optional<float> Intersect(const Ray& ray) const {
        float enter = 0;
        float leave = std::numeric_limits<float>::max();
        Vector3 min = Min(), max = Max();
        for (int axis = 0; axis < 3; axis++) {
            float start = ray.origin[axis];
            float speed = ray.direction[axis];
            if (speed == 0) {
                if (start < min[axis] || start > max[axis]) return {};
                continue;
            }
            float a = (min[axis] - start) / speed;
            float b = (max[axis] - start) / speed;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        return enter <= leave ? std::optional(enter) : std::nullopt;
    }
    // The bounds of this box after a transformation.
    constexpr Box Transformed(const Matrix4& m) const {
        Vector3 sides;
        for (int axis = 0; axis < 3; axis++) {
            for (int from = 0; from < 3; from++) {
                float part = m(axis, from) * size[from];
                sides[axis] += part < 0 ? -part : part;
            }
        }
        return {m.Point(centre), sides};
    }
    constexpr bool operator==(const Box&) const = default;
};

} // namespace engine
