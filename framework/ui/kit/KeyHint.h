#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {

// Names the key or gamepad button of a binding, or of several with blanks between them, by the device that
// the player used last.
class KeyHint final : public engine::Component {
    DESCRIBED(KeyHint)

public:
    std::string binding;  // empty: nothing is shown
    bool presses = false; // the binding presses the button on this object, unless a focused window covers it
    engine::Handle<engine::SceneObject> cap; // a KeyCap or above one; hidden from mouse and fingers

    // "Esc" or "B", for use in texts too. Mouse and fingers get the key; empty when nothing is bound.
    static std::string NameOf(std::string_view binding, engine::InputDevice device);
    // By their names in the bindings, as a KeyCap takes them. Those that read the same count once.
    static std::string PartOf(std::string_view binding, engine::InputDevice device);
    static std::vector<std::string> AllPartsOf(std::string_view binding, engine::InputDevice device);

    void OnEnabled() override;
    void OnFrame() override;

private:
    std::string MeantBinding() const;
    void Show();

    engine::InputDevice shownDevice = engine::InputDevice::Keyboard;
    std::string shownBinding;
};

} // namespace Nembrio::UI
