#pragma once

#include "engine/render/Renderer.h"

namespace Lotmark::Cameras {

// Marks what may come between the camera and the car: a crown, an awning, a post, another car. ClearView
// makes it see-through.
class Overhang final : public engine::Component {
    DESCRIBED(Overhang)

public:
    float floor = 0;       // metres above its origin; only a trunk or a post stands below
    float post = 0;        // metres from the middle of that to its side; 0: it hides nothing
    bool vanishes = false; // altogether, as a mark may that would tint what lies behind it

    engine::Box Bounds() const; // above the floor, in the world's axes
    // Whether it comes within so many metres of the line between these places.
    bool IsBetween(const engine::Vector3& eye, const engine::Vector3& goal, float room) const;
    void Fade(float alpha); // 1: solid
    float Alpha() const { return alpha; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    const std::vector<engine::Handle<engine::Renderer>>& Renderers() const;
    engine::Box LocalBounds() const;

    mutable std::vector<engine::Handle<engine::Renderer>> renderers; // since it was first near
    float alpha = 1;
};

} // namespace Lotmark::Cameras
