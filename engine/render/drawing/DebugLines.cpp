/*
 * Collects lines and quads for debugging, with the game time at which each ends, and draws them
 * for cameras. The DebugDraw methods break boxes and spheres down into lines and append to one
 * shared list. Draw turns that list into vertices anew for each camera and removes nothing;
 * EndFrame drops what is over, so it belongs after the last camera of the frame.
 */
#include "engine/render/drawing/DebugLines.h"

#include "engine/base/Clock.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/drawing/Painter.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

struct Shape {
    std::array<Vector3, 4> corners;
    Color32 color;
    int cornerCount = 2; // a line, or a quad of 4
    double end = 0;      // game time
};

std::vector<Shape> shapes;
std::vector<CanvasVertex> vertices;
std::uint32_t vertexArray = 0;
std::uint32_t buffer = 0;

void Add(const std::array<Vector3, 4>& corners, int count, const Color& color, float seconds) {
    shapes.push_back({corners, color.To32(), count, GameTime() + seconds});
}

// Writes the corners of each shape with that corner count in the given order: a quad with 0, 1, 2,
// 0, 2, 3 becomes two triangles of six vertices. Relies on Draw having bound the buffer and set
// the attributes.
void DrawAll(GLenum kind, int cornerCount, std::initializer_list<int> order) {
    vertices.clear();
    for (const Shape& shape : shapes) {
        if (shape.cornerCount != cornerCount) continue;
        for (int corner : order) vertices.push_back({shape.corners[corner], {}, shape.color});
    }
    if (vertices.empty()) return;
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(CanvasVertex)), vertices.data(),
                 GL_STREAM_DRAW);
    glDrawArrays(kind, 0, GLsizei(vertices.size()));
    Painter::calls++;
}

} // namespace

void DebugDraw::AddLine(const Vector3& from, const Vector3& to, const Color& color, float seconds) {
    Add({from, to}, 2, color, seconds);
}

void DebugDraw::AddBox(const engine::Box& box, const Color& color, float seconds, const Matrix4& pose) {
    auto corner = [&](int i) {
        // Bits 1, 2 and 4 of the number choose the side on x, y and z: corner 5 is right, low and
        // far in z.
        Vector3 side = {i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f};
        return pose.Point(box.centre + Scale(box.size, side));
    };
    for (int i = 0; i < 8; i++) {
        for (int axis : {1, 2, 4}) {
            // An edge joins two corners that differ in one bit and is drawn only from the one
            // without it, so the 12 edges come once each: corner 0 starts three, corner 7 none.
            if (!(i & axis)) AddLine(corner(i), corner(i | axis), color, seconds);
        }
    }
}

void DebugDraw::AddSphere(const Vector3& centre, float radius, const Color& color, float seconds) {
    constexpr int sides = 24;
    // Three circles, one in each plane of two axes, with 15 degrees to a side; point 24 falls on
    // point 0 and closes the circle.
    for (int axis = 0; axis < 3; axis++) {
        auto point = [&](int side) {
            float angle = 2 * Pi * float(side) / sides;
            Vector3 way;
            way[axis] = Sin(angle);
            way[(axis + 1) % 3] = Cos(angle);
            return centre + way * radius;
        };
        for (int side = 0; side < sides; side++) AddLine(point(side), point(side + 1), color, seconds);
    }
}

void DebugDraw::AddQuad(const std::array<Vector3, 4>& corners, const Color& color, float seconds) {
    // The corners must go round the edge, as the two triangles share the diagonal from 0 to 2.
    Add(corners, 4, color, seconds);
}

void DebugLines::Draw(const Camera& camera) {
    if (shapes.empty() || camera.clearMode == ClearMode::DepthOnly) return;
    static const Ref<Shader> shader = Shader::Find("lines");
    Look look;
    look.shader = shader;
    if (!Painter::Use(look)) return;
    if (!vertexArray) {
        glGenVertexArrays(1, &vertexArray);
        glGenBuffers(1, &buffer);
    }
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    constexpr GLsizei stride = sizeof(CanvasVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, nullptr);
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride,
                          reinterpret_cast<const void*>(offsetof(CanvasVertex, color)));
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(2);
    DrawAll(GL_TRIANGLES, 4, {0, 1, 2, 0, 2, 3});
    DrawAll(GL_LINES, 2, {0, 1});
}

void DebugLines::EndFrame() {
    double now = GameTime();
    // A shape given 0 seconds ends at the time it was added, so it lasts until the next call of
    // this.
    std::erase_if(shapes, [now](const Shape& shape) { return shape.end <= now; });
}

} // namespace engine
