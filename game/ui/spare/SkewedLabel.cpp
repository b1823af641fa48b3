/*
 * Draws one quad over the label's rectangle in place of its glyphs.
 */
#include "game/ui/spare/SkewedLabel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SkewedLabel) {
    c.Base<Nembrio::UI::Label>().FIELD(skewX).FIELD(skewY);
}

void SkewedLabel::FillMesh(UiMesh& mesh) {
    engine::Rect area = Rect().Area();
    // Both arguments are 0 or 1, and 2 * up - 1 turns that into -1 or 1: a skewX of 5 moves the
    // top corners 5 right and the bottom ones 5 left.
    auto corner = [&](float right, float up) {
        Vector3 position = {area.x + right * area.width + (2 * up - 1) * skewX,
                            area.y + up * area.height + (2 * right - 1) * skewY, 0};
        return CanvasVertex{position, {right, up}, Color().To32()};
    };
    mesh.AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
}

} // namespace Lotmark
