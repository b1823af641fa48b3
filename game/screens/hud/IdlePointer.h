#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Takes the mouse pointer out of the picture while the player drives without it.
class IdlePointer final : public engine::Component {
    DESCRIBED(IdlePointer)

public:
    float patience = 2; // seconds

    void OnFrame() override;
    void OnDisabled() override;

private:
    void Show(bool shown);

    float secondsAtRest = 0;
    bool isShown = true;
};

} // namespace Lotmark
