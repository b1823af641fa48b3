#pragma once

#include "engine/ui/EventHandler.h"
#include "game/world/map/NavigationItem.h"

namespace Lotmark {

// A marker to which the GPS can guide. A click selects it, and a second one starts or ends the guidance.
class GPSTargetNavigation : public NavigationItem, public engine::EventHandler {
    DESCRIBED(GPSTargetNavigation)

public:
    std::vector<engine::Handle<engine::SceneObject>> gpsTargetIcon; // shown while it is tracked

    virtual void SetGPSTarget(); // for the tracked one it ends the guidance
    virtual void Select();
    virtual void Confirm() { SetGPSTarget(); } // it was pressed while selected
    bool IsTracked() const;
    bool CannotBeReached() const; // it was chosen, and no lane leads there

    bool StaysOnRim() const override { return alwaysVisible || showsTracked; }

    void OnCreated() override;
    void OnEnabled() override { ShowWhetherTracked(); }
    void OnPointerClick(engine::PointerEvent& e) override;

private:
    void ShowWhetherTracked();

    bool showsTracked = false;
    bool wasRefused = false;
};

} // namespace Lotmark
