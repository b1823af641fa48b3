#include "game/vehicles/cameras/Overhang.h"

#include "engine/render/BlobShadow.h"
#include "engine/render/EnabledList.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(Overhang) {
    c.Base<Component>().FIELD(floor).FIELD(post).FIELD(vanishes);
}

void Overhang::OnEnabled() {
    EnabledList<Overhang>::Add(this);
}

void Overhang::OnDisabled() {
    EnabledList<Overhang>::Remove(this);
}

const std::vector<Handle<Renderer>>& Overhang::Renderers() const {
    if (renderers.empty()) renderers = Object().GetAllBelow<Renderer>(true);
    return renderers;
}

// In the axes of its first mesh.
Box Overhang::LocalBounds() const {
    const Box whole = Renderers().front()->LocalBounds();
    Vector3 lowest = whole.Min();
    lowest.y = std::clamp(floor, lowest.y, whole.Max().y);
    return Box::FromMinMax(lowest, whole.Max());
}

Box Overhang::Bounds() const {
    if (Renderers().empty() || !renderers.front()) return {};
    return LocalBounds().Transformed(renderers.front()->Transform().World());
}

// In its own axes, or a car that stands askew would take up the lane beside it.
bool Overhang::IsBetween(const Vector3& eye, const Vector3& goal, float room) const {
    if (Renderers().empty() || !renderers.front()) return false;
    const Matrix4 back = renderers.front()->Transform().World().Inverse();
    const Vector3 from = back.Point(eye), way = back.Point(goal) - from;
    auto isHit = [&](Box box) {
        box.Expand(2 * room);
        const std::optional<float> hit = box.Intersect({from, way});
        return hit && *hit < 1;
    };
    return isHit(LocalBounds()) ||
           (post > 0 && isHit(Box::FromMinMax({-post, 0, -post}, {post, floor, post})));
}

void Overhang::Fade(float newAlpha) {
    if (std::exchange(alpha, newAlpha) == 1 && newAlpha == 1)
        return; // a car that appears fades by itself too
    static const PropertyId alphaId = PropertyId::Of("_Alpha");
    for (const Handle<Renderer>& renderer : Renderers()) {
        if (!renderer) continue;
        Overrides values = renderer->Overrides(); // such as a house's colour
        alpha < 1 ? values.Set(alphaId, alpha) : void(values.Remove(alphaId));
        renderer->SetOverrides(values);
    }
    // Or one would see a black cloud through the car.
    for (const Handle<BlobShadow>& shadow : Object().GetAllBelow<BlobShadow>(true)) shadow->alpha = alpha;
}

} // namespace Lotmark::Cameras
