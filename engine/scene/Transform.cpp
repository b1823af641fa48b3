/*
 * Keeps local poses and works out the pose in the world when somebody asks. Setters store local
 * values and mark the transform and those below it as stale; the next reader refreshes it, parents
 * first. World setters convert through the parent and end in the local ones. Marking also puts a
 * watched transform on the list of its watchers, where it waits for VisitMoved. TakePose, KeepPose
 * and KeepScale mark nothing themselves, so whoever calls them must see to that.
 */
#include "engine/scene/Transform.h"

#include "engine/base/Check.h"

namespace engine {

namespace {

// The index of a watcher here is the number of its bit in watchers and told, so more slots need a
// wider type there.
std::array<MoveWatcher*, 8> moveWatchers = {};

Vector3 Stretched(const Vector3& a, const Vector3& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// World scale 6 below a parent of scale 2 gives 3. Below a scale of 0 no factor would do, so the
// value stays as it is.
float Divided(float value, float by) {
    return by == 0 ? value : value / by;
}

} // namespace

DESCRIBE(Transform) {
    c.Name("Transform").Base<Component>();
}

void Transform::SetLocalPosition(const Vector3& position) {
    StoreLocalPosition(position);
}

void Transform::StoreLocalPosition(const Vector3& position) {
    localPosition = position;
    MarkStale();
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
    localRotation = rotation.Normalized();
    MarkStale();
}

void Transform::SetLocalScale(const Vector3& scale) {
    localScale = scale;
    MarkStale();
}

Transform* Transform::Above() const {
    SceneObject* parent = Object().parent;
    return parent ? parent->transform : nullptr;
}

void Transform::Refresh() const {
    const Transform* above = Above();
    // The parent's matrix goes into this one, so it has to be up to date first. If the parent is
    // fresh, so are those above it.
    if (above && above->isStale) above->Refresh();
    // A derived class may work out its place from the parent, so this comes before the matrix. It
    // is also why LocalPosition() refreshes.
    localPosition = PlaceBelow(above);
    world = Matrix4::Pose(localPosition, localRotation, localScale);
    worldRotation = localRotation;
    if (above) {
        world = above->world * world;
        worldRotation = above->worldRotation * localRotation;
    }
    isStale = false;
}

// Whoever is stale has only stale ones below, so the walk ends there.
void Transform::MarkStale() {
    // A move from above stops at stale transforms and isn't counted there. Version() therefore
    // refreshes before it answers, so that the next move reaches this line again.
    ++version;
    if (watchers & ~told) TellWatchers();
    if (isStale) return;
    isStale = true;
    for (const Ref<SceneObject>& child : Object().Children()) child->Transform().MarkStale();
}

void Transform::TellWatchers() {
    for (int i = 0; i < int(moveWatchers.size()); ++i) {
        // Picks the watchers that haven't been told since their last visit: with watchers 0101 and
        // told 0001, 0100 remains and only slot 2 gets an entry.
        if ((watchers & ~told) >> i & 1) moveWatchers[i]->moved.push_back(this);
    }
    told |= watchers;
}

Vector3 Transform::Scale() const {
    const Transform* above = Above();
    return above ? Stretched(above->Scale(), localScale) : localScale;
}

void Transform::SetPosition(const Vector3& position) {
    const Transform* above = Above();
    SetLocalPosition(above ? above->ToLocal(position) : position);
}

void Transform::SetRotation(const Quaternion& rotation) {
    const Transform* above = Above();
    // The rotation in the world is the parent's times the local one, so the parent's inverse goes
    // on the left.
    SetLocalRotation(above ? above->Rotation().Inverse() * rotation : rotation);
}

void Transform::SetPose(const Vector3& position, const Quaternion& rotation) {
    const Transform* above = Above();
    localRotation = (above ? above->Rotation().Inverse() * rotation : rotation).Normalized();
    SetPosition(position); // marks it
}

void Transform::TakePose(const Transform& other) {
    localPosition = other.localPosition;
    localRotation = other.localRotation;
    localScale = other.localScale;
}

void Transform::KeepPose(const Vector3& position, const Quaternion& rotation, const Transform* above) {
    KeepLocalPosition(above ? above->ToLocal(position) : position, above);
    localRotation = above ? (above->Rotation().Inverse() * rotation).Normalized() : rotation;
}

void Transform::KeepScale(const Vector3& scale, const Transform* above) {
    Vector3 unit = above ? above->Scale() : Vector3::One();
    localScale = {Divided(scale.x, unit.x), Divided(scale.y, unit.y), Divided(scale.z, unit.z)};
}

void Transform::TurnAround(const Vector3& point, const Vector3& axis, float degrees) {
    Quaternion turn = Quaternion::AngleAxis(degrees, axis);
    // The offset from the point swings with the turn. The turn stands on the left because its axis
    // is one of the world, not of the object.
    SetPose(point + turn * (Position() - point), turn * Rotation());
}

void Transform::LookAt(const Vector3& point, const Vector3& up) {
    SetRotation(Quaternion::LookRotation(point - Position(), up));
}

MoveWatcher::MoveWatcher() {
    auto free = std::ranges::find(moveWatchers, nullptr);
    Check(free != moveWatchers.end(), "there may be eight move watchers");
    bit = std::uint8_t(1u << (free - moveWatchers.begin()));
    *free = this;
}

void MoveWatcher::Watch(Transform& transform) {
    if (transform.watchers & bit) return;
    transform.watchers |= bit;
    // A newly watched transform counts as moved, so the next visit shows it. The bit in told
    // matches the entry in the list.
    transform.told |= bit;
    moved.push_back(&transform);
}

void MoveWatcher::Unwatch(Transform& transform) {
    // An entry may remain in moved; VisitMoved drops it when it finds the bit gone.
    transform.watchers &= std::uint8_t(~bit);
}

void MoveWatcher::VisitMoved(const std::function<void(Transform&)>& visitor) {
    // Moves that the visitor causes go into the other list and wait for the next call, instead of
    // growing the one being walked.
    visited.swap(moved);
    for (const Handle<Transform>& handle : visited) {
        Transform* transform = handle.Get();
        if (!transform) continue;
        // Cleared before the visitor runs, or a move made by it would go unnoticed.
        transform->told &= std::uint8_t(~bit);
        if (!(transform->watchers & bit)) continue;
        transform->World(); // from now on a move of what is above reaches it again
        visitor(*transform);
    }
    visited.clear();
}

} // namespace engine
