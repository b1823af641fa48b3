/*
 * Translates the size, place, colour and visibility an owner asks for into the object's transform
 * and the hooks of the derived kinds. Sizes rest on the bounds measured at creation, from which
 * SetSize derives a scale and Size calculates back.
 */
#include "game/world/triggers/WaypointVisual.h"

#include "engine/scene/SceneObject.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaypointVisual) {
    c.Base<Component>().FIELD(defaultColor).FIELD(allowColorChanges);
}

void WaypointVisual::OnCreated() {
    // The scale must be 1 before measuring, or every later size would be off by the template's
    // scale.
    Transform().SetLocalScale(Vector3::One());
    startingBounds = MeasureBounds();
    color = defaultColor;
}

Vector3 WaypointVisual::MeasureBounds() const {
    return Util::CalculateObjectBounds(Object()).size;
}

void WaypointVisual::AdoptColor(const engine::Color& own) {
    // A clear default means that the template gave none.
    if (defaultColor == engine::Color::Clear()) color = defaultColor = own;
}

Vector3 WaypointVisual::Size() const {
    return Scale(startingBounds, Transform().LocalScale());
}

void WaypointVisual::SetSize(const Vector3& size) {
    Transform().SetLocalScale(ScaleFor(size));
}

Vector3 WaypointVisual::ScaleFor(const Vector3& size) const {
    constexpr float flat = 0.001f; // metres
    Vector3 scale;
    // Bounds of 2 and a wanted size of 6 give a scale of 3. A flat axis keeps 1, which avoids
    // dividing by almost nothing.
    for (int axis = 0; axis < 3; ++axis)
        scale[axis] = startingBounds[axis] < flat ? 1 : size[axis] / startingBounds[axis];
    return scale;
}

Vector3 WaypointVisual::Position() const {
    return Transform().Position();
}

void WaypointVisual::SetPosition(const Vector3& position) {
    // Position() returns the raised place, not the one passed in here.
    Transform().SetPosition(position + Vector3::Up() * Lift());
}

Quaternion WaypointVisual::Rotation() const {
    return Transform().Rotation();
}

void WaypointVisual::SetRotation(const Quaternion& rotation) {
    Transform().SetRotation(rotation * Transform().LocalRotation());
}

void WaypointVisual::SetVisibility(float value) {
    visibility = Clamp01(value);
    ApplyVisibility();
}

void WaypointVisual::SetColor(const engine::Color& value) {
    // Stored even if changes are not allowed, so Color() tells what was asked for, not what is
    // seen.
    color = value;
    if (allowColorChanges) ApplyColor();
}

bool WaypointVisual::IsShown() const {
    return Object().IsActive();
}

void WaypointVisual::SetShown(bool shown) {
    Object().SetActive(shown);
}

} // namespace Lotmark
