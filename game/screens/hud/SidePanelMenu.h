#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class FreeWindow;
}

namespace Lotmark {

class UISidePanel;

// Makes the side panel on its object the menu of the open world. A HUD can't have the focus, so an empty
// window holds it while the panel is out: then the keys move in the list instead of driving, and "back" ends
// that.
class SidePanelMenu final : public engine::Component {
    DESCRIBED(SidePanelMenu)

public:
    engine::Handle<engine::SceneObject> entries; // active while the panel is out; each button retracts it
    engine::Handle<Nembrio::UI::FreeWindow> focus;

    void OnCreated() override;
    void OnFrame() override;

private:
    void FollowLevel();
    void TakeKeys();
    void LeaveKeys();
    void Retract();

    engine::Handle<UISidePanel> panel;
    bool wasPedalHeld = false;
};

} // namespace Lotmark
