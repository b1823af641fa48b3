#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Mirrors the picture of the camera on its object, and the sounds of the world, while the player has set
// that, so that he drives on the left.
class InvertCamera : public engine::Component {
    DESCRIBED(InvertCamera)

public:
    engine::Vector3 scaleVector = {-1, 1, 1};

    void Invert(const bool& value);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Subscription following;
};

} // namespace Lotmark
