#pragma once

#include "engine/base/Handle.h"

namespace Kordyn {

class CarController;

// A component of the car's object, such as its lights or its sound, that is told which controller drives.
class IControllerUser {
public:
    virtual ~IControllerUser() = default;
    virtual void SetCarController(engine::Handle<CarController> controller) = 0;
};

} // namespace Kordyn
