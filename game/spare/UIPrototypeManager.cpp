/*
 * Turns objects by one shared setting. In each late frame a LookAtPrototype reads the manager,
 * faces the way it asks, and then takes back the change on the frozen axes. The angles found on
 * creation serve both as the resting pose and as the values to freeze at.
 */
#include "game/spare/UIPrototypeManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIPrototypeManager::Axis) {
    c.VALUE(up).VALUE(down).VALUE(left).VALUE(right).VALUE(forward).VALUE(back);
}
DESCRIBE(UIPrototypeManager::LookAtType) {
    c.VALUE(Standard).VALUE(CameraFacingBilbord).VALUE(AxisSpecified).VALUE(None);
}
DESCRIBE(UIPrototypeManager) {
    c.Base<Component>().FIELD(lookAtType).FIELD(camera).FIELD(reverseFace).FIELD(axis).FIELD(standardOffset);
    c.FIELD(freezeX).FIELD(freezeY).FIELD(freezeZ);
}
DESCRIBE(LookAtPrototype) {
    c.Base<Component>();
}

Vector3 UIPrototypeManager::GetAxis() const {
    switch (axis) {
    case Axis::down: return Vector3::Down();
    case Axis::left: return Vector3::Left();
    case Axis::right: return Vector3::Right();
    case Axis::forward: return Vector3::Forward();
    case Axis::back: return Vector3::Back();
    default: return Vector3::Up();
    }
}

void LookAtPrototype::OnCreated() {
    preRotation = Transform().Angles();
}

void LookAtPrototype::OnLateFrame() {
    Handle<UIPrototypeManager> manager = UIPrototypeManager::Instance();
    if (!manager) return;
    Face(*manager);
    const bool isFrozen[] = {manager->freezeX, manager->freezeY, manager->freezeZ};
    for (int axis = 0; axis < 3; ++axis) {
        if (!isFrozen[axis]) continue;
        Vector3 back;
        // The angles are read anew for each axis, since the turn before may have changed them. A
        // start of 90 and a present 130 give a turn of -40.
        back[axis] = preRotation[axis] - Transform().Angles()[axis];
        Transform().Turn(back);
    }
}

void LookAtPrototype::Face(const UIPrototypeManager& manager) {
    using enum UIPrototypeManager::LookAtType;
    if (manager.lookAtType == None) return Transform().SetAngles(preRotation);
    // Without a camera the object keeps its present rotation, but the frozen axes are still
    // handled.
    if (!manager.camera) return;
    const engine::Transform& eye = *manager.camera;
    // A point one step away along the camera's line of sight, so the object lines up with the view
    // direction wherever it stands on the screen.
    Vector3 ahead = Transform().Position() + (manager.reverseFace ? eye.Forward() : -eye.Forward());
    // Returns early, so standardOffset has no effect in this mode.
    if (manager.lookAtType == AxisSpecified)
        return Transform().LookAt(ahead, eye.Rotation() * manager.GetAxis());
    // Standard looks at the camera's position itself and so ignores reverseFace.
    manager.lookAtType == Standard ? Transform().LookAt(eye.Position()) : Transform().LookAt(ahead, eye.Up());
    Transform().Turn(manager.standardOffset);
}

} // namespace Lotmark
