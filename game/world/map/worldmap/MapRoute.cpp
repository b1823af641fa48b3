/*
 * Draws a line through a list of corners as one quad for each piece, and has the mesh rebuilt only
 * when the corners change.
 */
#include "game/world/map/worldmap/MapRoute.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapRoute) {
    c.Base<Graphic>().FIELD(width);
}

void MapRoute::Show(std::vector<Vector2> newCorners) {
    // The exchange returns the old corners, which are compared with the new ones already in place.
    if (std::exchange(corners, std::move(newCorners)) != corners) MarkMesh();
}

// Each piece reaches a little further than its ends, so that no corner shows a notch.
void MapRoute::FillMesh(UiMesh& mesh) {
    Color32 ink = Color().To32();
    auto corner = [&](Vector2 place) { return CanvasVertex{{place.x, place.y, 0}, {}, ink}; };
    for (std::size_t i = 1; i < corners.size(); ++i) {
        Vector2 way = corners[i] - corners[i - 1];
        float length = way.Length();
        // Also keeps the next line from dividing by zero when two corners coincide.
        if (length < 0.01f) continue;
        // For width 12 and a piece 100 long to the right, along is {4, 0} and across {0, -6}: a
        // quad 108 by 12.
        Vector2 along = way * (width / 3 / length), across = Vector2{way.y, -way.x} * (width / 2 / length);
        Vector2 from = corners[i - 1] - along, to = corners[i] + along;
        mesh.AddQuad(corner(from + across), corner(from - across), corner(to - across), corner(to + across));
    }
}

} // namespace Lotmark
