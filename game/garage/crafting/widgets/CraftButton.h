#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark::Garage {

class CraftingCarInfo;

// Shows for a car that is not bought, and can be pressed when the player has all that it takes.
class CraftButton final : public engine::Component {
    DESCRIBED(CraftButton)

public:
    engine::Handle<Nembrio::UI::Label> label;   // none: the first below it
    engine::Handle<Nembrio::UI::Button> button; // none: its own

    void Init();
    void SetCraftButton(const CraftingCarInfo& car);
    void SetCraftButton(const std::string& carID);
};

} // namespace Lotmark::Garage
