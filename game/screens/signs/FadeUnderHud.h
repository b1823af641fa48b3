#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
}

namespace Lotmark {

// Fades a sign in the world while it is seen behind the displays at the top left of the screen, or would fill
// it.
class FadeUnderHud final : public engine::Component {
    DESCRIBED(FadeUnderHud)

public:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    engine::Handle<engine::CanvasGroup> group;
};

} // namespace Lotmark
