#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Says how the map is used with the device that the player holds: by keys, or in a sentence for the others.
class MapHelp final : public engine::Component {
    DESCRIBED(MapHelp)

public:
    engine::Handle<Nembrio::UI::Label> sentence;
    engine::Handle<engine::SceneObject> keys, choice; // the second in it: what needs markers to choose from
    engine::Handle<Nembrio::UI::Label> action;        // of the chosen marker
    engine::Handle<engine::SceneObject> filters;

    void OnEnabled() override { Show(); }
    void OnFrame() override;

private:
    void Show();

    engine::InputDevice shownDevice = engine::InputDevice::Keyboard;
    std::string shownAction;
    bool hasChosen = false;
};

} // namespace Lotmark
