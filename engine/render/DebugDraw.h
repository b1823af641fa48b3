#pragma once

#include "engine/base/Box.h"
#include "engine/base/Color.h"

namespace engine {

// Lines in the world for those who look for a fault. They stay for the given seconds, 0 is one frame.
// Switched off, as at the start, they cost nothing.
class DebugDraw {
public:
    inline static bool isOn = false;

    static void Line(const Vector3& from, const Vector3& to, const Color& color = Color::White(),
                     float seconds = 0) {
        if (isOn) AddLine(from, to, color, seconds);
    }
    static void Ray(const Vector3& from, const Vector3& way, const Color& color = Color::White(),
                    float seconds = 0) {
        if (isOn) AddLine(from, from + way, color, seconds);
    }
    static void Box(const engine::Box& box, const Color& color = Color::White(), float seconds = 0,
                    const Matrix4& pose = {}) {
        if (isOn) AddBox(box, color, seconds, pose);
    }
    static void Sphere(const Vector3& centre, float radius, const Color& color = Color::White(),
                       float seconds = 0) {
        if (isOn) AddSphere(centre, radius, color, seconds);
    }
    // A filled surface between four corners.
    static void Quad(const std::array<Vector3, 4>& corners, const Color& color = Color::White(),
                     float seconds = 0) {
        if (isOn) AddQuad(corners, color, seconds);
    }

private:
    static void AddLine(const Vector3& from, const Vector3& to, const Color& color, float seconds);
    static void AddBox(const engine::Box& box, const Color& color, float seconds, const Matrix4& pose);
    static void AddSphere(const Vector3& centre, float radius, const Color& color, float seconds);
    static void AddQuad(const std::array<Vector3, 4>& corners, const Color& color, float seconds);
};

} // namespace engine
