/*
 * Field descriptions for the family of snapping helpers, with the three pieces of work they share
 * or add: rounding to a step, turning about Y, and measuring the renderers below a prop.
 */
#include "game/spare/MovementHelper.h"

#include "engine/render/Renderer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MovementHelper) {
    c.Base<Component>().FIELD(parentTagName).FIELD(setInHierarchy).FIELD(snapRotation).FIELD(snapHeight);
    c.FIELD(gridSizeLocal).FIELD(usedRenderer).FIELD(rendererAnchorOffset).FIELD(rotationY);
}

DESCRIBE(FixedHeightMovementHelper) {
    c.Base<MovementHelper>();
}

DESCRIBE(ColliderMovementHelper) {
    c.Base<MovementHelper>().FIELD(gizmoColorBase);
}

DESCRIBE(ChildColliderMovementHelper) {
    c.Base<ColliderMovementHelper>().FIELD(gizmoBounds);
}

DESCRIBE(SphereColliderMovementHelper) {
    c.Base<MovementHelper>().FIELD(gizmoColorBase);
}

DESCRIBE(ColliderSphereMovementHelper) {
    c.Base<SphereColliderMovementHelper>();
}

DESCRIBE(ChildRendererMovementHelper) {
    c.Base<MovementHelper>().FIELD(rendererBounds).FIELD(boundsOffset);
}

// An input of 0.37 with a step of 0.25 gives 1.48 steps, rounds to 1 and returns 0.25. The test on
// the step keeps a zero out of the division, and a negative step works like a positive one.
float MovementHelper::Round(float input, float step) {
    return std::abs(step) > std::numeric_limits<float>::denorm_min() ? std::nearbyint(input / step) * step
                                                                     : 0;
}

// Field and transform are set together, so RotationY answers with the last angle given here and
// not with a turn made directly on the transform.
void MovementHelper::SetRotationY(float degrees) {
    rotationY = degrees;
    Transform().SetLocalAngles(SpaceAxis::Y, degrees);
}

void ChildRendererMovementHelper::CalculateBounds() {
    rendererBounds = {};
    for (const Handle<Renderer>& renderer : Object().GetAllBelow<Renderer>()) {
        // The default box marks that nothing was measured yet. Growing it instead of replacing it
        // would draw that box into the result.
        if (rendererBounds == Box())
            rendererBounds = renderer->Bounds();
        else
            rendererBounds.Encapsulate(renderer->Bounds());
    }
    // A prop at y 0 with bounds centred at y 1 gets an offset of -1 in y.
    boundsOffset = Transform().Position() - rendererBounds.centre;
}

} // namespace Lotmark
