#pragma once

#include "engine/scene/Transform.h"
#include "engine/ui/Axis.h"

namespace engine {
class RectTransform;
}

namespace Nembrio::Effects::Internal {

// Keeps the rest pose of an animated object and, once a frame, adds what all its effectors contribute.
// Offsets add up, relative scales multiply, rotations follow each other.
class TransformationsController final : public engine::Component {
    DESCRIBED(TransformationsController)

public:
    // The object's controller. The first call takes the present pose as the rest pose.
    static engine::Handle<TransformationsController> Of(engine::SceneObject& object);

    // The rest pose. For elements of the user interface the local position is the anchored one.
    engine::Vector3 DefaultPosition; // in the world
    engine::Vector3 DefaultLocalPosition;
    engine::Quaternion DefaultRotation;
    engine::Vector3 DefaultScale = engine::Vector3::One();

    // The id for an effector's contributions. It names the one it has, or 0.
    int Register(int currentId);
    void Unregister(int id); // an absolute scale stays

    void UpdatePosition(int id, const engine::Vector3& offset);
    void UpdateRotation(int id, const engine::Quaternion& rotation);
    void UpdateRelativeScale(int id, const engine::Vector3& factor);
    void SetAbsoluteScale(const engine::Vector3& scale); // in place of the rest scale, for good

    // The present pose becomes the rest pose.
    void FullRecache();
    void RecachePosition();
    void RecacheRotation() { DefaultRotation = Transform().LocalRotation(); }
    void RecacheScale() { DefaultScale = Transform().LocalScale(); }

    void Reparent(engine::Handle<engine::SceneObject> parent); // the rest pose stays in the world
    // Follows a move by somebody else, then writes what has changed.
    void ApplyTransform();
    // From the object's own space to its parent's, as if nothing contributed.
    engine::Matrix4 RestPose() const;

    void OnLateFrame() override { ApplyTransform(); }

private:
    template <class T>
    using Contributions = std::vector<std::pair<int, T>>; // in the order of their first reports

    void Initialize();
    engine::Vector3 LocalPosition() const;
    void SetLocalPosition(const engine::Vector3& position);
    void FollowOutsideMove();
    void OnPlaced(engine::Axis axis);
    void WritePosition();
    void WriteScale();
    void WriteRotation();

    engine::Handle<engine::RectTransform> rect;
    bool isInitialized = false;
    int lastId = 1;
    engine::Vector3 lastAssignedPosition;
    Contributions<engine::Vector3> offsets;
    Contributions<engine::Vector3> relativeScales;
    Contributions<engine::Quaternion> rotations;
    std::optional<engine::Vector3> absoluteScale;
    bool positionDirty = false;
    bool rotationDirty = false;
    bool scaleDirty = false;
};

} // namespace Nembrio::Effects::Internal
