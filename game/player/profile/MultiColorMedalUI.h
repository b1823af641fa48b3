#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

class MultiColorMedalProperty;

// Shows a player's medals of one kind: the highest colour, and how many he has of it.
class MultiColorMedalUI : public engine::Component {
    DESCRIBED(MultiColorMedalUI)

public:
    std::string id; // of the medal that it shows
    bool setChosenMedalOnClick = false;
    engine::Handle<engine::Image> mainImage;
    engine::Handle<engine::Image> amountBackground;
    engine::Handle<Nembrio::UI::Label> amount;

    bool isDebug = true; // only then the three below show
    engine::Handle<Nembrio::UI::Label> debugAmount;
    engine::Handle<Nembrio::UI::Button> debugIncreaseButton;
    engine::Handle<Nembrio::UI::Button> debugDecreaseButton;

    void Init(const MultiColorMedalProperty& medal);
    void ShowNothing();

    // For its buttons.
    void SetAsChosenMedal();
    void IncreaseMedalNumber();
    void DecreaseMedalNumber();

    void OnCreated() override;
};

} // namespace Lotmark
