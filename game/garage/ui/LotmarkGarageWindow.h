#pragma once

#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark::Garage {

// The window beneath all others of a garage. Its cars can be tapped while it has the focus.
class GarageWindow : public Nembrio::UI::StandardWindow {
    DESCRIBED(GarageWindow)

protected:
    void OnShown() override;
    void OnHidden() override;

private:
    engine::EventDispatcher::HeldThreshold dragThreshold;
};

// The overview of the bays, in which one is also chosen for a new car.
class LotmarkGarageWindow final : public GarageWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(LotmarkGarageWindow)

public:
    inline static bool forceDealerFromTrigger = false; // its next showing leads on to the dealer

    engine::Handle<engine::SceneObject> idlePanel; // may be none

    void ToggleIdleBonus(bool on);
    void ProcessBackRequest() override;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void FollowState();
};

} // namespace Lotmark::Garage
