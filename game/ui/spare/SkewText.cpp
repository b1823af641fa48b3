/*
 * Builds a text's mesh from its laid-out quads, moving the corners of each character before it is
 * added.
 */
#include "game/ui/spare/SkewText.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SkewText) {
    c.Base<TextElement>();
    c.FIELD(skewX).FIELD(skewY).FIELD(characterSizeReductionStep).FIELD(charactersDistanceStep);
}

void SkewText::FillMesh(UiMesh& mesh) {
    if (!Font()) return;
    // The order has to match the quad's corners: top left, top right, bottom right, bottom left.
    constexpr Vector2 sides[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}}; // of a quad's corners
    float unit = 1 / PixelsPerUnit();
    for (const TextQuad& quad : Layout().Quads()) {
        // The 1 makes character 0 change too; with a step of 0.5, character 2 is drawn in by 1.5
        // at each side.
        float inwards = float(quad.character + 1) * characterSizeReductionStep;
        float spread = float(quad.character + 1) * charactersDistanceStep;
        std::array corners = quad.corners;
        for (std::size_t i = 0; i < corners.size(); ++i) {
            Vector3& position = corners[i].position;
            position.x += sides[i].y * skewX - sides[i].x * inwards + spread;
            position.y -= sides[i].x * skewY + sides[i].y * inwards;
            // Scaling comes last, because the offsets above are in layout pixels.
            position *= unit;
        }
        mesh.AddGlyph(corners);
    }
}

} // namespace Lotmark
