/*
 * Slants a UI mesh by moving its vertices sideways in proportion to their height.
 */
#include "game/ui/slant/ShearEffect.h"

#include "engine/base/Maths.h"

namespace Lotmark {

DESCRIBE(ShearEffect) {
    c.Base<engine::MeshEffect>().FIELD(shear);
}
DESCRIBE(ShearEffectText) {
    c.Base<ShearEffect>().FIELD(skewX).FIELD(skewY);
}
DESCRIBE(SkewedMeshModifier) {
    c.Base<engine::MeshEffect>();
}

void ShearEffect::ChangeMesh(engine::UiMesh& mesh) {
    float half = Rect().SizeDelta().y / 2;
    for (engine::CanvasVertex& vertex : mesh.vertices) {
        // With a height of 40 and a shear of 10, a vertex at y -20 stays, one at 0 moves by 5 and
        // one at 20 by 10.
        vertex.position.x += engine::InverseLerp(-half, half, vertex.position.y) * shear;
    }
}

} // namespace Lotmark
