#pragma once

#include "engine/scene/SceneObject.h"

namespace Kordyn {

// Shows the least that a car needs, by putting one together from boxes and balls.
class CarBuilder {
public:
    // 1000 kg on four wheels, driven by keyboard or gamepad, at the origin of the active scene. Its parts may
    // be changed until they start with the next frame.
    static engine::Handle<engine::SceneObject> CreateNewCar();
};

} // namespace Kordyn
