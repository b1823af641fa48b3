#pragma once

#include "engine/base/Color.h"
#include "engine/base/Rect.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

enum class ClearMode { Sky = 1, Color = 2, DepthOnly = 3, Nothing = 4 };

// A view of the world, drawn on the screen or into a texture. Cameras with a target texture are drawn first,
// then the others by depth.
class Camera final : public Component {
    DESCRIBED(Camera)

public:
    static Handle<Camera> Main();             // the first enabled one whose object has the tag "MainCamera"
    static std::vector<Handle<Camera>> All(); // the enabled ones in drawing order
    static Handle<Camera> Find(std::string_view name); // enabled, by the name or the tag of its object

    int depth = 0;
    ClearMode clearMode = ClearMode::Sky;
    Color clearColor = {0.19f, 0.3f, 0.47f, 1};
    LayerMask mask = LayerMask::All();
    std::array<float, 32> cullDistances = {}; // metres for each layer; 0: the far plane
    float near = 0.3f;                        // metres; orthographic ones may begin behind the camera
    float far = 1000;
    float fieldOfView = 60; // vertical, in degrees
    bool isOrthographic = false;
    float orthographicSize = 5; // half the height of the view, in metres
    Ref<RenderTexture> target;
    bool invertsCulling = false; // for mirrored pictures; never counts for shadows

    // Kept and read back; drawing chooses by the quality level.
    bool allowsHdr = true;
    bool allowsMultisampling = true;
    bool usesOcclusionCulling = true;
    bool makesDepthTexture = false;
    std::string DrawingPath() const { return "Forward"; }

    float Aspect() const; // of the target or the screen
    int PixelWidth() const;
    int PixelHeight() const;
    int ScaledPixelWidth() const; // fewer where the world is drawn with fewer pixels
    int ScaledPixelHeight() const;

    // From camera space, which looks along +z, to -1..1; the factor comes last.
    Matrix4 Projection() const;
    void SetProjectionFactor(const Matrix4& factor) { projectionFactor = factor; }
    Matrix4 View() const; // from the world to camera space

    // Screen points are pixels, viewport points 0..1, both from the lower left; z is metres ahead, negative
    // behind the camera.
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 WorldToViewport(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Vector3 ViewportToWorld(const Vector3& point) const;
    Ray ScreenToRay(const Vector2& point) const;
    Ray ViewportToRay(const Vector2& point) const;

    // Draws once, now, into the target texture or the one given, enabled or not. Nothing without a window.
    void Draw();
    void Draw(Ref<RenderTexture> into);

    // Just before and after it draws. Fog and culling are read after the first one.
    Event<Camera&> beforeDrawing;
    Event<Camera&> afterDrawing;

    void OnEnabled() override;
    void OnDisabled() override;

    static bool DrawnBefore(const Camera& a, const Camera& b);

private:
    Matrix4 projectionFactor;
};

} // namespace engine
