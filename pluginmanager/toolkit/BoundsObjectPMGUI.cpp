/*
 * Measures an object's box in the way that boundsMode selects and keeps the result in bounds.
 * Bounds and TransformOffset measure anew with each call, while TransformOffsetLast works from the
 * box that is kept.
 */
#include "pluginmanager/toolkit/BoundsObjectPMGUI.h"

#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

using BoundsCalculation = BoundsObjectPMGUI::BoundsCalculation;

DESCRIBE(BoundsCalculation) {
    c.VALUE(AllRenderers).VALUE(MainRenderer).VALUE(SelectedRenderers).VALUE(MainCollider);
    c.VALUE(BoundsObjects);
}
DESCRIBE(BoundsObjectPMGUI) {
    c.Base<Component>().FIELD(boundsMode).FIELD(renderers).FIELD(boundsObjects);
}

Box BoundsObjectPMGUI::Bounds() {
    CalculateBounds();
    return bounds;
}

Vector3 BoundsObjectPMGUI::TransformOffset() {
    CalculateBounds();
    return TransformOffsetLast();
}

Vector3 BoundsObjectPMGUI::TransformOffsetLast() const {
    // An empty box means that nothing was measured; without this the offset would be the pivot's
    // whole distance from the origin.
    if (bounds == Box()) return {};
    // A pivot at (10, 5) and a centre at (12, 5) give (-2, 0, 0). Depth is left out, so placing an
    // object by this offset does not change it.
    Vector3 offset = Transform().Position() - bounds.centre;
    return {offset.x, offset.y, 0};
}

void BoundsObjectPMGUI::CalculateBounds() {
    switch (boundsMode) {
    case BoundsCalculation::AllRenderers: bounds = UtilPMGUI::CalculateObjectBounds(Object()); break;
    case BoundsCalculation::MainRenderer:
        // Without a Graphic the box measured before stays.
        if (Handle<Graphic> graphic = Get<Graphic>()) bounds = graphic->Rect().Bounds();
        break;
    case BoundsCalculation::SelectedRenderers: bounds = UtilPMGUI::CalculateObjectBounds(renderers); break;
    case BoundsCalculation::MainCollider:
        if (auto* rect = As<RectTransform>(&Transform())) bounds = rect->Bounds();
        break;
    case BoundsCalculation::BoundsObjects:
        bounds = {};
        for (const Handle<BoundsObjectPMGUI>& object : boundsObjects) {
            if (!object) continue;
            // Each listed object measures itself first, so the lists must not lead back to this
            // one, or the calls would never end.
            Box box = object->Bounds();
            // The first box replaces the empty one, as enclosing it would draw the origin into the
            // result.
            if (bounds == Box())
                bounds = box;
            else
                bounds.Encapsulate(box);
        }
        break;
    }
}

} // namespace PM
