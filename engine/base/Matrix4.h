#pragma once

#include "engine/base/Quaternion.h"
#include "engine/base/Vector4.h"

#include <array>

namespace engine {

// A transformation of column vectors: (a * b) * v applies b first. Stored column by column, as OpenGL wants
// it.
struct Matrix4 {
    std::array<Vector4, 4> columns{Vector4{1, 0, 0, 0}, Vector4{0, 1, 0, 0}, Vector4{0, 0, 1, 0},
                                   Vector4{0, 0, 0, 1}};

    static constexpr Matrix4 Identity() { return {}; }
    static constexpr Matrix4 Translate(const Vector3& v) {
        Matrix4 m;
        m.columns[3] = {v.x, v.y, v.z, 1};
        return m;
    }
    static constexpr Matrix4 Scale(const Vector3& v) {
        Matrix4 m;
        m.columns[0].x = v.x;
        m.columns[1].y = v.y;
        m.columns[2].z = v.z;
        return m;
    }
    static constexpr Matrix4 Rotate(const Quaternion& q) { return Pose({}, q); }
    // Scales, then rotates, then moves.
    static constexpr Matrix4 Pose(const Vector3& position, const Quaternion& rotation,
                                  const Vector3& scale = Vector3::One()) {
        Vector3 x = rotation * Vector3{scale.x, 0, 0};
        Vector3 y = rotation * Vector3{0, scale.y, 0};
        Vector3 z = rotation * Vector3{0, 0, scale.z};
        return {{Vector4{x.x, x.y, x.z, 0}, Vector4{y.x, y.y, y.z, 0}, Vector4{z.x, z.y, z.z, 0},
                 Vector4{position.x, position.y, position.z, 1}}};
    }
    // Projections of a camera space that looks along +z, to depths from -w (near) to +w (far).
    static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far);
    static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);

    constexpr float& operator()(int row, int column) { return columns[column][row]; }
    constexpr float operator()(int row, int column) const { return columns[column][row]; }
    const float* Data() const { return &columns[0].x; }

    constexpr Vector4 operator*(const Vector4& v) const {
        return columns[0] * v.x + columns[1] * v.y + columns[2] * v.z + columns[3] * v.w;
    }
    constexpr Matrix4 operator*(const Matrix4& o) const {
        return {{*this * o.columns[0], *this * o.columns[1], *this * o.columns[2], *this * o.columns[3]}};
    }
    // Moves a point; not for projections.
    constexpr Vector3 Point(const Vector3& v) const { return (*this * Vector4{v.x, v.y, v.z, 1}).XYZ(); }
    // Turns and scales a direction.
    constexpr Vector3 Direction(const Vector3& v) const { return (*this * Vector4{v.x, v.y, v.z, 0}).XYZ(); }
    // A point through a projection, divided by its w.
    constexpr Vector3 Project(const Vector3& v) const {
        Vector4 p = *this * Vector4{v.x, v.y, v.z, 1};
        return p.XYZ() / p.w;
    }

    constexpr Vector3 Position() const { return columns[3].XYZ(); }
    // Of a pose without shear. A mirroring one reads as a negative x scale.
    Quaternion Rotation() const;
    Vector3 Scale() const;
    constexpr Matrix4 Transposed() const {
        Matrix4 m;
        for (int row = 0; row < 4; row++) {
            for (int column = 0; column < 4; column++) m(row, column) = (*this)(column, row);
        }
        return m;
    }
    float Determinant() const;
    // All zeros when there is none.
    Matrix4 Inverse() const;

    constexpr bool operator==(const Matrix4&) const = default;
};

} // namespace engine
