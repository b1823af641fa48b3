#pragma once

#include "engine/base/Box.h"
#include "engine/scene/SceneObject.h"

namespace PM {

// An edge or corner of the screen.
enum class ScreenEdgePosition : std::int32_t {
    TopLeft = 0,
    TopRight = 1,
    BottomLeft = 2,
    BottomRight = 3,
    Top = 4,
    Bottom = 5,
    Left = 6,
    Right = 7,
    None = 999
};

// Places things at the edges of the screen, just inside or just outside. Local places count from the middle
// of the screen, those in the world from its lower left corner, all in pixels.
class PlacementManagerPMGUI {
public:
    static engine::Vector2 ScreenWorldSize();
    static engine::Vector3 TransformPoint(const engine::Vector3& localPosition); // to the world

    // Where an object must stand for its bounds to lie at the edge. An edge moves only one axis of the
    // origin.
    static engine::Vector3 GetScreenEdgePosition(ScreenEdgePosition edge, const engine::Transform& transform,
                                                 const engine::Vector3& origin, const engine::Box& bounds,
                                                 const engine::Vector2& margin, bool isLocal, bool isInside);
    // Puts it there, inside the screen.
    static engine::Vector3 SetScreenEdgePosition(ScreenEdgePosition edge, engine::Transform& transform,
                                                 const engine::Box& bounds, const engine::Vector2& margin,
                                                 bool isLocal);

    static engine::Vector2 GetRelativeDirection(ScreenEdgePosition edge);
    static ScreenEdgePosition GetOppositeEdge(ScreenEdgePosition edge);
};

} // namespace PM
