/*
 * Answers hit tests: a point counts as hit unless an open control contains it, so with an empty
 * list every point is hit.
 */
#include "game/progression/tutorials/overlays/PointerFence.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(PointerFence) {
    c.Base<Graphic>();
}

bool PointerFence::IsHit(const Vector2& localPoint) const {
    return std::ranges::none_of(open, [&](const Handle<Selectable>& control) {
        return control && control->Rect().AreaIn(Transform()).Contains(localPoint);
    });
}

} // namespace Tutorials
