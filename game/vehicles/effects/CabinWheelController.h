#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

class CabinWheelAnimationBase;

// Lets the steering wheel's animation on its object run only while somebody can see it.
class CabinWheelController : public engine::Component {
    DESCRIBED(CabinWheelController)

public:
    void ToggleCabinWheel(bool isSet);

    void OnCreated() override;

private:
    engine::Handle<CabinWheelAnimationBase> cabinWheelAnimationBase;
};

} // namespace Kordyn
