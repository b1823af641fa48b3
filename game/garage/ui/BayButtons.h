#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Template;
}
namespace Nembrio::UI {
class Button;
}

namespace Lotmark::Garage {

class GarageCar;

// Lays an unseen button over each bay of the hall, so that keys and gamepad can pick one. They are named
// "Bay1", "Bay2" and so on.
class BayButtons final : public engine::Component {
    DESCRIBED(BayButtons)

public:
    engine::Ref<engine::Template> buttonTemplate;

    void OnLateFrame() override;
    void OnDisabled() override { hasSelected = false; }

private:
    void MakeButtons(int count);
    void Place(Nembrio::UI::Button& button, const GarageCar& car) const;
    void KeepSelection(int slot);

    std::vector<engine::Handle<Nembrio::UI::Button>> buttons;
    bool hasSelected = false; // since its window was shown
};

} // namespace Lotmark::Garage
