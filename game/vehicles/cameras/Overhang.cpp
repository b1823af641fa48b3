#include "game/vehicles/cameras/Overhang.h"

#include "engine/render/EnabledList.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(Overhang) {
    c.Base<Component>().FIELD(floor).FIELD(post);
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

Box Overhang::Bounds() const {
    if (Renderers().empty() || !renderers.front()) return {};
    Box bounds = renderers.front()->Bounds();
    Vector3 lowest = bounds.Min();
    lowest.y = std::min(std::max(lowest.y, Transform().Position().y + floor), bounds.Max().y);
    return Box::FromMinMax(lowest, bounds.Max());
}

Box Overhang::PostBounds() const {
    const Vector3 foot = Transform().Position();
    return Box::FromMinMax(foot - Vector3{post, 0, post}, foot + Vector3{post, floor, post});
}

void Overhang::Fade(float newAlpha) {
    if (std::exchange(alpha, newAlpha) == newAlpha) return;
    static const PropertyId alphaId = PropertyId::Of("_Alpha");
    for (const Handle<Renderer>& renderer : Renderers()) {
        if (!renderer) continue;
        Overrides values = renderer->Overrides(); // such as a house's colour
        alpha < 1 ? values.Set(alphaId, alpha) : void(values.Remove(alphaId));
        renderer->SetOverrides(values);
    }
}

} // namespace Lotmark::Cameras
