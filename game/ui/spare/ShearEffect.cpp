/*
 * Moves the vertices of an element's mesh sideways, in proportion to their height in its
 * rectangle.
 */
#include "game/ui/spare/ShearEffect.h"

#include "engine/base/Maths.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShearEffect) {
    c.Base<MeshEffect>().FIELD(shear);
}
DESCRIBE(ShearEffectText) {
    c.Base<ShearEffect>().FIELD(skewX).FIELD(skewY);
}
DESCRIBE(SkewedMeshModifier) {
    c.Base<MeshEffect>();
}

void ShearEffect::ChangeMesh(UiMesh& mesh) {
    // With a height of 100 this is 50: a vertex at y 0 moves by half of shear, one at y 50 by all
    // of it.
    float half = Rect().SizeDelta().y / 2;
    for (CanvasVertex& vertex : mesh.vertices) {
        vertex.position.x += InverseLerp(-half, half, vertex.position.y) * shear;
    }
}

} // namespace Lotmark
