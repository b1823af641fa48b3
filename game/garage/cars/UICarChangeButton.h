#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

// The three buttons of a car's card, of which one shows.
class UICarChangeButton final : public engine::Component {
    DESCRIBED(UICarChangeButton)

public:
    engine::Handle<Nembrio::UI::Button> selectButton;
    engine::Handle<Nembrio::UI::Button> buyButton;
    engine::Handle<Nembrio::UI::Button> rentCarButton;
    engine::Handle<Nembrio::UI::Label> label;
    engine::Handle<Nembrio::UI::Label> buyLabel;
    engine::Handle<Nembrio::UI::Label> rentLabel;
    std::string buyLocalKey; // a text with one parameter

    void SetButton(bool isCarAvailable) { Show(isCarAvailable ? selectButton : buyButton); }
    void ShowRentCarButton(); // with what is left of a rental
    const engine::Handle<Nembrio::UI::Button>& Shown() const { return shown; }

    // Names a car on the buttons, by the id under which the garage knows it.
    std::string Text() const;
    void SetText(const std::string& carStoreType);

private:
    void Show(engine::Handle<Nembrio::UI::Button> button);

    engine::Handle<Nembrio::UI::Button> shown;
};

} // namespace Lotmark
