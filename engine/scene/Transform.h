#pragma once

#include "engine/base/Box.h"
#include "engine/base/Matrix4.h"
#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"

namespace engine {

class MoveWatcher;

enum class SpaceAxis { X, Y, Z };

// Where an object stands, below its parent and in the world. Every object has one; objects of the user
// interface have one that knows rectangles.
class Transform : public Component {
    DESCRIBED(Transform)

public:
    Vector3 LocalPosition() const {
        if (isStale) Refresh();
        return localPosition;
    }
    Quaternion LocalRotation() const { return localRotation; }
    Vector3 LocalAngles() const { return localRotation.Angles(); }
    Vector3 LocalScale() const { return localScale; }
    virtual void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    void SetLocalScale(const Vector3& scale);

    Vector3 Position() const { return World().Position(); }
    Quaternion Rotation() const {
        if (isStale) Refresh();
        return worldRotation;
    }
    Vector3 Angles() const { return Rotation().Angles(); }
    Vector3 Scale() const; // of the world; only near where a turned parent is stretched
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
    void SetPose(const Vector3& position, const Quaternion& rotation);

    // One axis alone.
    void SetLocalPosition(SpaceAxis axis, float metres) {
        SetLocalPosition(With(LocalPosition(), axis, metres));
    }
    void SetLocalAngles(SpaceAxis axis, float degrees) { SetLocalAngles(With(LocalAngles(), axis, degrees)); }
    void SetLocalScale(SpaceAxis axis, float scale) { SetLocalScale(With(LocalScale(), axis, scale)); }
    void SetPosition(SpaceAxis axis, float metres) { SetPosition(With(Position(), axis, metres)); }
    void SetAngles(SpaceAxis axis, float degrees) { SetAngles(With(Angles(), axis, degrees)); }

    Vector3 Right() const { return Rotation() * Vector3::Right(); }
    Vector3 Up() const { return Rotation() * Vector3::Up(); }
    Vector3 Forward() const { return Rotation() * Vector3::Forward(); }

    // From here to the world: a place, a direction (turned only), and back.
    const Matrix4& World() const {
        if (isStale) Refresh();
        return world;
    }
    Vector3 ToWorld(const Vector3& point) const { return World().Point(point); }
    Vector3 ToLocal(const Vector3& point) const { return World().Inverse().Point(point); }
    Vector3 DirectionToWorld(const Vector3& direction) const { return Rotation() * direction; }
    Vector3 DirectionToLocal(const Vector3& direction) const { return Rotation().Inverse() * direction; }

    void Move(const Vector3& way) { SetPosition(Position() + way); }
    // About its own axes.
    void Turn(const Vector3& degrees) { SetLocalRotation(localRotation * Quaternion::Euler(degrees)); }
    void TurnAround(const Vector3& point, const Vector3& axis, float degrees);
    void LookAt(const Vector3& point, const Vector3& up = Vector3::Up());

    // Grows with every change of the pose in the world.
    std::uint32_t Version() const {
        if (isStale) Refresh();
        return version;
    }

protected:
    // The pose in the world is out of date, here and below.
    void MarkStale();
    void StoreLocalPosition(const Vector3& position);

    // For transforms whose place follows from their parent. The first answers where it stands now, the second
    // takes over the place that it is to keep below another parent.
    virtual Vector3 PlaceBelow(const Transform* /*above*/) const { return localPosition; }
    virtual void KeepLocalPosition(const Vector3& position, const Transform* /*above*/) {
        localPosition = position;
    }
    virtual void OnChildrenChanged() {} // in number or order

private:
    static Vector3 With(Vector3 vector, SpaceAxis axis, float value) {
        vector[int(axis)] = value;
        return vector;
    }

    friend class MoveWatcher;
    friend class SceneObject;
    friend class Template;
    friend class TreeCopy;

    Transform* Above() const;
    void Refresh() const;
    void TellWatchers();
    void TakePose(const Transform& other);
    // Take the local values that give these in the world below another parent.
    void KeepPose(const Vector3& position, const Quaternion& rotation, const Transform* above);
    void KeepScale(const Vector3& scale, const Transform* above);

    mutable Vector3 localPosition;
    Quaternion localRotation;
    Vector3 localScale = {1, 1, 1};
    mutable Matrix4 world;
    mutable Quaternion worldRotation;
    mutable bool isStale = true;
    std::uint32_t version = 0;
    std::uint8_t watchers = 0; // one bit for each watcher that wants to know
    std::uint8_t told = 0;
};

// Collects the watched transforms that moved, so that physics and rendering visit only these. There may be
// eight.
class MoveWatcher {
public:
    MoveWatcher();
    MoveWatcher(const MoveWatcher&) = delete;

    void Watch(Transform& transform);
    void Unwatch(Transform& transform);

    // Calls the visitor once for each transform that moved since the last call.
    void VisitMoved(const std::function<void(Transform&)>& visitor);

private:
    friend class Transform;
    std::uint8_t bit;
    std::vector<Handle<Transform>> moved;
    std::vector<Handle<Transform>> visited;
};

} // namespace engine
