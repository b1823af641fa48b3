#include "pluginmanager/toolkit/PlacementManagerPMGUI.h"

#include "engine/render/Screen.h"

namespace PM {

using namespace engine;

DESCRIBE(ScreenEdgePosition) {
    c.VALUE(TopLeft).VALUE(TopRight).VALUE(BottomLeft).VALUE(BottomRight);
    c.VALUE(Top).VALUE(Bottom).VALUE(Left).VALUE(Right).VALUE(None);
}

Vector2 PlacementManagerPMGUI::ScreenWorldSize() {
    return {float(Screen::Width()), float(Screen::Height())};
}

Vector3 PlacementManagerPMGUI::TransformPoint(const Vector3& localPosition) {
    Vector2 middle = ScreenWorldSize() / 2;
    return localPosition + Vector3{middle.x, middle.y, 0};
}

Vector3 PlacementManagerPMGUI::GetScreenEdgePosition(ScreenEdgePosition edge, const Transform& transform,
                                                     const Vector3& origin, const Box& bounds,
                                                     const Vector2& margin, bool isLocal, bool isInside) {
    Vector2 direction = GetRelativeDirection(edge);
    Vector2 halfScreen = ScreenWorldSize() / 2;
    Vector3 base = isLocal ? Vector3() : TransformPoint({});
    Vector3 result = origin;
    for (int axis = 0; axis < 2; ++axis) {
        if (direction[axis] == 0) continue;
        float beyond = margin[axis] + bounds.size[axis] / 2;
        float fromPivot = transform.Position()[axis] - bounds.centre[axis]; // the box counts, not the pivot
        result[axis] =
            base[axis] + (halfScreen[axis] + (isInside ? -beyond : beyond)) * direction[axis] + fromPivot;
    }
    return result;
}

Vector3 PlacementManagerPMGUI::SetScreenEdgePosition(ScreenEdgePosition edge, Transform& transform,
                                                     const Box& bounds, const Vector2& margin, bool isLocal) {
    Vector3 origin = isLocal ? transform.LocalPosition() : transform.Position();
    Vector3 place = GetScreenEdgePosition(edge, transform, origin, bounds, margin, isLocal, true);
    if (isLocal)
        transform.SetLocalPosition(place);
    else
        transform.SetPosition(place);
    return place;
}

Vector2 PlacementManagerPMGUI::GetRelativeDirection(ScreenEdgePosition edge) {
    switch (edge) {
    case ScreenEdgePosition::TopLeft: return {-1, 1};
    case ScreenEdgePosition::TopRight: return {1, 1};
    case ScreenEdgePosition::BottomLeft: return {-1, -1};
    case ScreenEdgePosition::BottomRight: return {1, -1};
    case ScreenEdgePosition::Top: return {0, 1};
    case ScreenEdgePosition::Bottom: return {0, -1};
    case ScreenEdgePosition::Left: return {-1, 0};
    case ScreenEdgePosition::Right: return {1, 0};
    default: return {};
    }
}

ScreenEdgePosition PlacementManagerPMGUI::GetOppositeEdge(ScreenEdgePosition edge) {
    switch (edge) {
    case ScreenEdgePosition::TopLeft: return ScreenEdgePosition::BottomRight;
    case ScreenEdgePosition::TopRight: return ScreenEdgePosition::BottomLeft;
    case ScreenEdgePosition::BottomLeft: return ScreenEdgePosition::TopRight;
    case ScreenEdgePosition::BottomRight: return ScreenEdgePosition::TopLeft;
    case ScreenEdgePosition::Top: return ScreenEdgePosition::Bottom;
    case ScreenEdgePosition::Bottom: return ScreenEdgePosition::Top;
    case ScreenEdgePosition::Left: return ScreenEdgePosition::Right;
    case ScreenEdgePosition::Right: return ScreenEdgePosition::Left;
    default: return ScreenEdgePosition(-1); // no edge either
    }
}

} // namespace PM
