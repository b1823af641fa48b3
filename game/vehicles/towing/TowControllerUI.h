#pragma once

#include "game/vehicles/towing/TowController.h"

namespace engine {
class Graphic;
}

namespace Nembrio::UI {
class Label;
class Window;
} // namespace Nembrio::UI

namespace Kordyn {

// The hook button of the HUD. It shows while something is near the hook or on it.
class TowControllerUI : public engine::Component {
    DESCRIBED(TowControllerUI)

public:
    engine::Handle<Nembrio::UI::Window> window; // around the button; shown with the first tow truck
    engine::Handle<engine::Graphic> button;     // red or green; its object is hidden
    engine::Handle<Nembrio::UI::Label> word;    // says the same

    void SetHook();

    void OnCreated() override;

private:
    void OnVehicleLoaded();
    void OnHookState(TowController::HookState state);

    engine::Handle<TowController> towController;
    engine::Subscription hearingState;
    std::string_view shownWord;
};

} // namespace Kordyn
