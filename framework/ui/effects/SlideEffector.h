#pragma once

#include "engine/ui/RectTransform.h"
#include "framework/ui/effects/TransformEffector.h"

namespace Nembrio::Effects {

// Moves its object between its rest position and an origin: a given offset, or just off the canvas.
// Transitions and slides from off the canvas come in from the origin; the others go out to it.
class SlideEffector final : public TransformEffector {
    DESCRIBED(SlideEffector)

public:
    void ProcessPlayForward(float t, bool transition) override;
    void Reset() override { Show(1); }

private:
    // What the origin off the canvas was worked out for.
    struct Placement {
        engine::Vector2 canvasSize;
        engine::Vector2 size;
        engine::Vector3 restPosition;

        bool operator==(const Placement&) const = default;
    };

    void Show(float newShare);
    engine::Vector3 OffScreenOrigin();
    void FindCanvas();
    void OnCanvasResized();

    float share = 0; // of the way from the rest position to the origin
    engine::Handle<engine::RectTransform> canvas;
    engine::Handle<engine::RectTransform> element;
    std::optional<Placement> calculatedFor;
    engine::Vector3 originPosition;
};

} // namespace Nembrio::Effects
