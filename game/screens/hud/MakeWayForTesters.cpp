/*
 * Moves anchors that lie on the upper or right edge between that edge and the line beside the
 * tools, on each late frame; other anchors stay where they are.
 */
#include "game/screens/hud/MakeWayForTesters.h"

#include "engine/ui/RectTransform.h"
#include "game/common/util/DebugSwitches.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MakeWayForTesters) {
    c.Base<Component>().FIELD(top).FIELD(right);
}

void MakeWayForTesters::OnLateFrame() {
    Vector2 edge = {1, 1}, besideTools = {1 - right, 1 - top};
    auto place = [&](Vector2 anchor) {
        for (int axis : {0, 1}) {
            // Both positions count, so that an anchor moved in earlier is found again when the
            // tools go.
            bool isAtEdge = anchor[axis] == edge[axis] || anchor[axis] == besideTools[axis];
            if (isAtEdge) anchor[axis] = (DebugSwitches::areToolsShown ? besideTools : edge)[axis];
        }
        return anchor;
    };
    Handle<RectTransform> rect = Get<RectTransform>();
    rect->SetAnchors(place(rect->AnchorMin()), place(rect->AnchorMax()));
}

} // namespace Lotmark
