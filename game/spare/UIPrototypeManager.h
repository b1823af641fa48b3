#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Says for a whole scene how each LookAtPrototype turns, so that a designer can try the ways out.
class UIPrototypeManager : public engine::Component, public engine::OnlyOne<UIPrototypeManager> {
    DESCRIBED(UIPrototypeManager)

public:
    enum class Axis { up, down, left, right, forward, back };
    enum class LookAtType { Standard = 0, CameraFacingBilbord = 1, AxisSpecified = 2, None = 3 };

    LookAtType lookAtType = LookAtType::Standard;
    engine::Handle<engine::Transform> camera;
    bool reverseFace = false;       // along the camera's view, not against it
    Axis axis = Axis::up;           // the camera's axis that is up for AxisSpecified
    engine::Vector3 standardOffset; // degrees, turned afterwards
    bool freezeX = false;
    bool freezeY = false;
    bool freezeZ = false;

    engine::Vector3 GetAxis() const;

    void OnCreated() override { instance = this; }
};

// Turns its object as the UIPrototypeManager says.
class LookAtPrototype : public engine::Component {
    DESCRIBED(LookAtPrototype)

public:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void Face(const UIPrototypeManager& manager);

    engine::Vector3 preRotation;
};

} // namespace Lotmark
