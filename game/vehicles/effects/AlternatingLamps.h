#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Lets the lamps that are its children flash one after the other.
class AlternatingLamps final : public engine::Component {
    DESCRIBED(AlternatingLamps)

public:
    float turnTime = 0.25f; // seconds for each
    float intensity = 1;    // of their own glow

    void OnCreated() override;
    void OnFrame() override;
};

} // namespace Lotmark
