#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

// A part that came off a car, with a body of its own. Once it lies still it is only a picture.
class DetachedPart : public engine::Component {
    DESCRIBED(DetachedPart)

public:
    void Pause(bool isPaused);

    void OnCreated() override { body = Get<engine::RigidBody>(); }
    void OnFrame() override;

private:
    engine::Handle<engine::RigidBody> body;
};

} // namespace Kordyn
