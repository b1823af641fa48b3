#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Template.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Buttons of which one is in force. Each is named by its id, below this object.
class Choices final : public engine::Component {
    DESCRIBED(Choices)

public:
    engine::Ref<engine::Template> button;
    engine::Color chosenColor;
    engine::Color otherColor;

    engine::Event<const std::string&> Chosen; // by the player

    Nembrio::UI::Label& Add(const std::string& id); // answers its caption
    void Mark(std::string_view id);
};

} // namespace Lotmark
