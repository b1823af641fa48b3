#pragma once

#include "engine/base/Box.h"
#include "engine/base/Color.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Renderer;
}

namespace Lotmark {

// Tells a tool how a prop snaps into place. In the game it does nothing by itself.
class MovementHelper : public engine::Component {
    DESCRIBED(MovementHelper)

public:
    inline static float rotationStep = 1; // degrees

    std::string parentTagName;
    bool setInHierarchy = true; // below the parent with that tag
    bool snapRotation = true;
    bool snapHeight = true;
    float gridSizeLocal = 0.01f; // metres
    engine::Handle<engine::Renderer> usedRenderer;
    engine::Vector3 rendererAnchorOffset;

    static float Round(float input, float step); // halves go to the even multiple; 0 without a step

    float GridSize() const { return gridSizeLocal; }
    void SetGridSize(float metres) { gridSizeLocal = metres; }
    float RotationY() const { return rotationY; }
    void SetRotationY(float degrees); // the prop keeps its tilt

private:
    float rotationY = 0;
};

// The prop keeps its height.
class FixedHeightMovementHelper final : public MovementHelper {
    DESCRIBED(FixedHeightMovementHelper)
};

// The prop is measured by the box on its object.
class ColliderMovementHelper : public MovementHelper {
    DESCRIBED(ColliderMovementHelper)

public:
    engine::Color gizmoColorBase = {1, 1, 1, 0.5f};

    engine::Handle<engine::BoxCollider> Collider() const { return Get<engine::BoxCollider>(); }
    engine::Vector3 ColliderCenter() const { return Collider()->Centre(); }
};

// The same in a fainter colour, for a prop with others below it.
class ChildColliderMovementHelper final : public ColliderMovementHelper {
    DESCRIBED(ChildColliderMovementHelper)

public:
    ChildColliderMovementHelper() { gizmoColorBase.a = 0.1f; }

    engine::Box gizmoBounds;
};

// The prop is measured by the ball on its object.
class SphereColliderMovementHelper : public MovementHelper {
    DESCRIBED(SphereColliderMovementHelper)

public:
    engine::Color gizmoColorBase = {1, 1, 1, 0.5f};

    engine::Handle<engine::SphereCollider> Collider() const { return Get<engine::SphereCollider>(); }
    engine::Vector3 ColliderCenter() const { return Collider()->Centre(); }
};

// The same for a prop that has a front.
class ColliderSphereMovementHelper final : public SphereColliderMovementHelper {
    DESCRIBED(ColliderSphereMovementHelper)
};

// The prop is measured by all that is drawn below it.
class ChildRendererMovementHelper : public MovementHelper {
    DESCRIBED(ChildRendererMovementHelper)

public:
    engine::Box rendererBounds;   // in the world
    engine::Vector3 boundsOffset; // from their centre to the prop

    virtual void CalculateBounds();
};

} // namespace Lotmark
