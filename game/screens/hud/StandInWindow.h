#pragma once

#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace Lotmark {

// Keeps a control of one window in a place that another one has for it, such as a row of buttons.
class StandInWindow final : public engine::Component {
    DESCRIBED(StandInWindow)

public:
    std::string windowKey;
    std::string place; // the name of an object there

    void OnLateFrame() override;

private:
    engine::Handle<engine::RectTransform> found;
};

} // namespace Lotmark
