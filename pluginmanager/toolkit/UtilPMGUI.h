#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/ui/Graphic.h"

#include <span>

namespace PM {

// Small helps for whatever stands on the overlay.
class UtilPMGUI {
public:
    // The box around the elements; the zero box without any.
    // It and what is active below.
    static engine::Box CalculateObjectBounds(const engine::SceneObject& object);
    static engine::Box CalculateObjectBounds(std::span<const engine::Handle<engine::Graphic>> graphics);
    // A length on the screen, as it measures below an object that is scaled.
    static engine::Vector2 InUnitsOf(const engine::Transform& transform, const engine::Vector2& pixels);
    static void DrawBounds(const engine::Box& bounds, const engine::Color& color); // see DebugDraw
    static void DrawRect(const engine::Rect& rect, const engine::Color& color, float depth);

    static void ResetTransform(engine::Transform& transform);
    // Gives the other object a collider of the same shape: box, sphere or capsule.
    static void CopyColliderToObject(const engine::Handle<engine::Collider>& source,
                                     engine::SceneObject& target);

    // A flat one around the origin, a tenth as large as its name says.
    static engine::Ref<engine::Mesh> PrepareMesh(float meshWidth, float meshHeight);
    // Without normals and second coordinates.
    static engine::Ref<engine::Mesh> CreateMeshCopy(const engine::Mesh& source);
    static void SetMeshColors(engine::Mesh& mesh, const engine::Color& color);
    static engine::Ref<engine::Texture> ResizeTexture(const engine::Texture& texture, int width, int height);

    // Red, green and blue as a text that reads the same in every language; white when it can't be read.
    static std::string ColorToString(const engine::Color& color);
    static engine::Color ColorFromString(std::string_view serial);

    static bool IsScreenHD();
    static float ScreenWorldWidth(const engine::Handle<engine::Camera>& camera); // -1 with perspective
    // Where a point of the screen is in the world, just in front of the camera.
    static engine::Vector3 TranslatePointerPosition(const engine::Camera& camera,
                                                    const engine::Vector2& pointer);
    // With its edges. A side with a length below 0 leaves its axis open.
    static bool Contains(const engine::Rect& rect, const engine::Vector2& position);

    static int Sign(float value) { return value < 0 ? -1 : 1; }
    static int Sign(float value, int defaultWhenZero) {
        return value > 0 ? 1 : value < 0 ? -1 : defaultWhenZero;
    }
    static std::int64_t TimeStamp();      // milliseconds since 1970, in local time
    static std::int64_t CreateUniqueId(); // different at each call, as good as certainly

    // Lines of at most so many letters, each with its end.
    static std::string Wrap(std::string_view text, int textWidth);
};

} // namespace PM
