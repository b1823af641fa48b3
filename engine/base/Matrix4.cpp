/*
 * Builds projection matrices and takes matrices apart into scale, rotation, determinant and
 * inverse. The determinant and the inverse both start from the same twelve 2 x 2 determinants,
 * computed once per call. The rotation depends on the scale, whose sign carries any mirroring.
 * Elements are addressed as (row, column), while the braces in the projections list whole columns.
 */
#include "engine/base/Matrix4.h"

namespace engine {
namespace {

// The 2 x 2 determinants of the upper and the lower two rows, from which all larger ones are made.
struct Minors {
    float upper[6];
    float lower[6];

    explicit Minors(const Matrix4& m) {
        // The order matters: pairs i and 5 - i together name all four columns, which the sums
        // below rely on.
        constexpr int pairs[6][2] = {{0, 1}, {0, 2}, {0, 3}, {1, 2}, {1, 3}, {2, 3}};
        for (int i = 0; i < 6; i++) {
            auto [a, b] = pairs[i];
            upper[i] = m(0, a) * m(1, b) - m(1, a) * m(0, b);
            lower[i] = m(2, a) * m(3, b) - m(3, a) * m(2, b);
        }
    }
    float Determinant() const {
        // Expands along the upper two rows: each upper determinant meets the lower one of the
        // other two columns. The pairs {0, 2} and {1, 3} carry the minus.
        return upper[0] * lower[5] - upper[1] * lower[4] + upper[2] * lower[3] + upper[3] * lower[2] -
               upper[4] * lower[1] + upper[5] * lower[0];
    }
};

} // namespace

Matrix4 Matrix4::Perspective(float verticalDegrees, float aspect, float near, float far) {
    float scale = 1 / Tan(ToRadians(verticalDegrees) / 2);
    // The 1 in the third column copies z into w, for the later division. With near 1 and far 3,
    // the depth is 2z - 3: z = 1 gives -1 with w = 1, and z = 3 gives 3 with w = 3. near and far
    // must differ, and aspect must not be 0.
    return {{Vector4{scale / aspect, 0, 0, 0}, Vector4{0, scale, 0, 0},
             Vector4{0, 0, (far + near) / (far - near), 1},
             Vector4{0, 0, -2 * far * near / (far - near), 0}}};
}

Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
    // w stays 1, so nothing shrinks with distance. With left 0 and right 10, x becomes 0.2x - 1,
    // which runs from -1 to 1. Opposite edges must differ.
    return {{Vector4{2 / (right - left), 0, 0, 0}, Vector4{0, 2 / (top - bottom), 0, 0},
             Vector4{0, 0, 2 / (far - near), 0},
             Vector4{-(right + left) / (right - left), -(top + bottom) / (top - bottom),
                     -(far + near) / (far - near), 1}}};
}

Quaternion Matrix4::Rotation() const {
    Vector3 scale = Scale();
    // An axis of no length has no direction to divide out.
    if (scale.x == 0 || scale.y == 0 || scale.z == 0) return {};
    // Dividing by the negative x scale of a mirroring matrix turns its axes back into a set that a
    // rotation can reach.
    return Quaternion::FromAxes(columns[0].XYZ() / scale.x, columns[1].XYZ() / scale.y,
                                columns[2].XYZ() / scale.z);
}

Vector3 Matrix4::Scale() const {
    Vector3 x = columns[0].XYZ();
    Vector3 y = columns[1].XYZ();
    Vector3 z = columns[2].XYZ();
    // The triple product is negative when the axes have changed handedness. Which axis was
    // mirrored cannot be told, so a scale of (1, -1, 1) reads back as (-1, 1, 1) with a different
    // rotation.
    bool mirrors = Dot(Cross(x, y), z) < 0;
    return {mirrors ? -x.Length() : x.Length(), y.Length(), z.Length()};
}

float Matrix4::Determinant() const {
    return Minors(*this).Determinant();
}

Matrix4 Matrix4::Inverse() const {
    Minors minors(*this);
    const float* s = minors.upper;
    const float* c = minors.lower;
    const Matrix4& m = *this;
    float determinant = minors.Determinant();
    // Only an exact zero is caught here; a tiny determinant still gives very large entries.
    if (determinant == 0) return {{Vector4{}, Vector4{}, Vector4{}, Vector4{}}};
    float f = 1 / determinant;
    Matrix4 r;
    // Each entry is a signed 3 x 3 determinant of m, at the transposed place, divided by the full
    // one. Columns 0 and 1 of the result use the lower pairs, columns 2 and 3 the upper ones. This
    // one covers rows 1 to 3 and columns 1 to 3 of m.
    r(0, 0) = (m(1, 1) * c[5] - m(1, 2) * c[4] + m(1, 3) * c[3]) * f;
    r(0, 1) = (-m(0, 1) * c[5] + m(0, 2) * c[4] - m(0, 3) * c[3]) * f;
    r(0, 2) = (m(3, 1) * s[5] - m(3, 2) * s[4] + m(3, 3) * s[3]) * f;
    r(0, 3) = (-m(2, 1) * s[5] + m(2, 2) * s[4] - m(2, 3) * s[3]) * f;
    r(1, 0) = (-m(1, 0) * c[5] + m(1, 2) * c[2] - m(1, 3) * c[1]) * f;
    r(1, 1) = (m(0, 0) * c[5] - m(0, 2) * c[2] + m(0, 3) * c[1]) * f;
    r(1, 2) = (-m(3, 0) * s[5] + m(3, 2) * s[2] - m(3, 3) * s[1]) * f;
    r(1, 3) = (m(2, 0) * s[5] - m(2, 2) * s[2] + m(2, 3) * s[1]) * f;
    r(2, 0) = (m(1, 0) * c[4] - m(1, 1) * c[2] + m(1, 3) * c[0]) * f;
    r(2, 1) = (-m(0, 0) * c[4] + m(0, 1) * c[2] - m(0, 3) * c[0]) * f;
    r(2, 2) = (m(3, 0) * s[4] - m(3, 1) * s[2] + m(3, 3) * s[0]) * f;
    r(2, 3) = (-m(2, 0) * s[4] + m(2, 1) * s[2] - m(2, 3) * s[0]) * f;
    r(3, 0) = (-m(1, 0) * c[3] + m(1, 1) * c[1] - m(1, 2) * c[0]) * f;
    r(3, 1) = (m(0, 0) * c[3] - m(0, 1) * c[1] + m(0, 2) * c[0]) * f;
    r(3, 2) = (-m(3, 0) * s[3] + m(3, 1) * s[1] - m(3, 2) * s[0]) * f;
    r(3, 3) = (m(2, 0) * s[3] - m(2, 1) * s[1] + m(2, 2) * s[0]) * f;
    return r;
}

} // namespace engine
