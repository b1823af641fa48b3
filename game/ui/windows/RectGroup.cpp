/*
 * Holds the layout of a rectangle as plain numbers and copies it to a RectTransform in Place.
 */
#include "game/ui/windows/RectGroup.h"

#include "engine/ui/RectTransform.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RectGroup) {
    c.FIELD(key).FIELD(groupId).FIELD(x).FIELD(y).FIELD(width).FIELD(height);
    c.FIELD(anchorX).FIELD(anchorY).FIELD(pivotX).FIELD(pivotY);
}

// Changes only the numbers; a rect placed earlier stays where it is until Place runs again.
void RectGroup::SetPosition(float newX, float newY) {
    x = newX;
    y = newY;
}

void RectGroup::Place(RectTransform& rect) const {
    rect.SetAnchors(Anchor(), Anchor());
    rect.SetPivot(Pivot());
    rect.SetAnchoredPosition(Position());
    rect.SetSizeDelta(Size());
}

} // namespace Lotmark
