#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Lets the label on its object say how the map is used with the device that the player holds.
class MapHelp final : public engine::Component {
    DESCRIBED(MapHelp)

public:
    void OnEnabled() override { Show(); }
    void OnFrame() override;

private:
    void Show();

    engine::InputDevice shownDevice = engine::InputDevice::Keyboard;
    std::string shownText;
};

} // namespace Lotmark
