#include "framework/ui/effects/TransformationsController.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Effects::Internal {

using namespace engine;

namespace {

constexpr float driftLimit = 0.05f; // units: less is rounding, not a move

bool IsNear(const Vector3& a, const Vector3& b, float distance) {
    return std::abs(a.x - b.x) < distance && std::abs(a.y - b.y) < distance && std::abs(a.z - b.z) < distance;
}

template <class T>
void Put(std::vector<std::pair<int, T>>& contributions, int id, const T& value) {
    auto found = std::ranges::find(contributions, id, &std::pair<int, T>::first);
    if (found == contributions.end())
        contributions.emplace_back(id, value);
    else
        found->second = value;
}

} // namespace

DESCRIBE(TransformationsController) {
    c.Base<Component>();
}

Handle<TransformationsController> TransformationsController::Of(SceneObject& object) {
    Handle<TransformationsController> controller = object.GetOrAdd<TransformationsController>();
    if (!controller->isInitialized) controller->Initialize();
    return controller;
}

void TransformationsController::Initialize() {
    isInitialized = true;
    rect = As<RectTransform>(&Transform());
    if (rect) rect->placed.Add(this, &TransformationsController::OnPlaced);
    FullRecache();
}

int TransformationsController::Register(int currentId) {
    if (std::ranges::find(offsets, currentId, &std::pair<int, Vector3>::first) == offsets.end())
        return ++lastId;
    Log::Error("The transform effect is already registered. This may be a bug", this);
    return currentId;
}

void TransformationsController::Unregister(int id) {
    auto isOwn = [id](const auto& contribution) { return contribution.first == id; };
    std::erase_if(offsets, isOwn);
    std::erase_if(relativeScales, isOwn);
    std::erase_if(rotations, isOwn);
}

void TransformationsController::UpdatePosition(int id, const Vector3& offset) {
    Put(offsets, id, offset);
    positionDirty = true;
}

void TransformationsController::UpdateRotation(int id, const Quaternion& rotation) {
    Put(rotations, id, rotation);
    rotationDirty = true;
}

void TransformationsController::UpdateRelativeScale(int id, const Vector3& factor) {
    Put(relativeScales, id, factor);
    scaleDirty = true;
}

void TransformationsController::SetAbsoluteScale(const Vector3& scale) {
    absoluteScale = scale;
    scaleDirty = true;
}

void TransformationsController::FullRecache() {
    RecachePosition();
    RecacheRotation();
    RecacheScale();
}

void TransformationsController::RecachePosition() {
    DefaultLocalPosition = lastAssignedPosition = LocalPosition();
    DefaultPosition = Transform().Position();
}

Vector3 TransformationsController::LocalPosition() const {
    Vector3 position = Transform().LocalPosition();
    const RectTransform* element = rect.Get();
    return element ? Vector3{element->AnchoredPosition().x, element->AnchoredPosition().y, position.z}
                   : position;
}

void TransformationsController::SetLocalPosition(const Vector3& position) {
    if (RectTransform* element = rect.Get()) {
        if (position.z != lastAssignedPosition.z) Transform().SetLocalPosition(SpaceAxis::Z, position.z);
        element->SetAnchoredPosition(position.XY());
    } else {
        Transform().SetLocalPosition(position);
    }
    lastAssignedPosition = position;
}

Matrix4 TransformationsController::RestPose() const {
    Vector3 contributed = lastAssignedPosition - DefaultLocalPosition;
    return Matrix4::Pose(Transform().LocalPosition() - contributed, DefaultRotation, DefaultScale);
}

void TransformationsController::Reparent(Handle<SceneObject> parent) {
    SetLocalPosition(DefaultLocalPosition);
    Transform().SetLocalRotation(DefaultRotation);
    Transform().SetLocalScale(DefaultScale);
    Object().SetParent(parent);
    FullRecache();
    positionDirty = rotationDirty = scaleDirty = true;
    ApplyTransform();
}

void TransformationsController::ApplyTransform() {
    if (!isInitialized) return;
    FollowOutsideMove();
    if (std::exchange(positionDirty, false)) WritePosition();
    if (std::exchange(scaleDirty, false)) WriteScale();
    if (std::exchange(rotationDirty, false)) WriteRotation();
}

// Who pushes the object pushes its rest position as far.
void TransformationsController::FollowOutsideMove() {
    Vector3 position = LocalPosition();
    if (IsNear(position, lastAssignedPosition, driftLimit)) return;
    DefaultLocalPosition += position - lastAssignedPosition;
    lastAssignedPosition = position;
    Handle<SceneObject> parent = Object().Parent();
    Vector3 rest = RestPose().Position();
    DefaultPosition = parent ? parent->Transform().ToWorld(rest) : rest;
}

// A layout knows nothing of effects: where it puts the element is the rest position itself.
void TransformationsController::OnPlaced(Axis axis) {
    int i = int(axis);
    float place = rect->AnchoredPosition()[i];
    Vector2 position = rect->AnchoredPosition();
    position[i] = lastAssignedPosition[i] = place + (lastAssignedPosition[i] - DefaultLocalPosition[i]);
    DefaultLocalPosition[i] = place;
    rect->SetAnchoredPosition(position);
}

void TransformationsController::WritePosition() {
    Vector3 position = DefaultLocalPosition;
    for (const auto& [id, offset] : offsets) position += offset;
    SetLocalPosition(position);
}

void TransformationsController::WriteScale() {
    Vector3 scale = absoluteScale.value_or(DefaultScale);
    for (const auto& [id, factor] : relativeScales) scale = Scale(scale, factor);
    Transform().SetLocalScale(scale);
}

void TransformationsController::WriteRotation() {
    Quaternion rotation = DefaultRotation;
    for (const auto& [id, turn] : rotations) rotation *= turn;
    Transform().SetLocalRotation(rotation);
}

} // namespace Nembrio::Effects::Internal
