#pragma once

#include "engine/scene/Template.h"

namespace Lotmark {

// Fills its object with a cap for each key, or each part of the gamepad, that a binding has.
class BindingCaps final : public engine::Component {
    DESCRIBED(BindingCaps)

public:
    std::string bindings; // names of content/input/bindings.xml, with blanks between them
    bool ofGamepad = false;
    engine::Ref<engine::Template> cap;

    void OnStarted() override;

private:
    void Show();
    std::vector<std::string> Parts() const;

    std::vector<engine::Handle<engine::SceneObject>> shown;
};

} // namespace Lotmark
