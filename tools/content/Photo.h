#pragma once

#include "tools/content/Picture.h"
#include "tools/content/RayScene.h"

#include <map>

namespace content {

// From where a photo is taken.
struct Viewpoint {
    Vector3 position{};
    Vector3 target{};
    float verticalDegrees = 28;
};

// Draws models by casting rays: sun and shadow, sky light, reflections. Needs no graphics card.
class Photo {
public:
    // Models must outlive the photo.
    void Add(const Model& model, const Matrix4& place = {});
    void Build() { scene.Build(); }

    // In a clear picture, to be tinted and laid over the whole car. What contrasts with the paint comes with
    // it where the two look otherwise than on that car.
    void ShowOnlyPaint(bool contrastToo) { onlyPaint = true, withContrast = contrastToo; }

    // With ground there are a floor and a sky; without, the background is clear.
    Picture Take(const Viewpoint& view, int width, int height, bool withGround) const;
    engine::Box Bounds() const { return scene.Bounds(); }
    void SetGround(float height) { ground = height; }
    std::vector<Vector3> Corners() const;

private:
    struct Light {
        Vector3 color;
        float alpha = 1;
    };
    Light Look(const Vector3& origin, const Vector3& direction, bool withGround, int depth) const;
    Vector3 Sky(const Vector3& direction) const;
    bool IsInSun(const Vector3& point) const;
    Vector3 SurfaceColor(const RayTriangle& triangle, const RayHit& hit) const;

    RayScene scene;
    float ground = 0;
    bool onlyPaint = false, withContrast = false;
    std::map<const Facet*, const Model*> ownerOf;
};

// From a direction given by its compass angle and height in degrees, so near that the whole just fits.
Viewpoint ViewAll(const Photo& photo, float compass, float height, float aspect);

// A model from four sides beside a person 1.8 m tall, for whoever makes it.
Picture MakeContactSheet(const Model& model);

} // namespace content
