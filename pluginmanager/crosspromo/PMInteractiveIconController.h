#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/crosspromo/PMInteractiveIcon.h"

namespace PM {

class ObserverColliderPMGUI;
class ObserverTouchPMGUI;

// Makes the object of a promoted game's icon give way to a press, and tells the icon when it is pressed.
class PMInteractiveIconController : public engine::Component {
    DESCRIBED(PMInteractiveIconController)

public:
    // Of an icon on the screen. One in the world has a PMSceneInteractiveIconButton.
    engine::Handle<ObserverColliderPMGUI> colliderPMGUI;
    engine::Handle<PMInteractiveIcon> interactiveIcon; // the one that uses the object now
    bool blockIcon = false;                            // pressed: nothing counts until the next game

    // Each answers the id of its tween.
    int MouseDown(engine::Vector3 targetScale);
    int MouseExit(engine::Vector3 targetScale);
    void MouseUpAsButton() { Start(Click()); }

    void OnCreated() override;

private:
    void FindCollider();
    void OnTouchDown(ObserverTouchPMGUI&);
    void OnTouchUp(ObserverTouchPMGUI&);
    void OnTouchCancel(ObserverTouchPMGUI&);
    engine::Routine Click(); // at the end of the frame

    int scaleUpId = -1; // of running tweens
    int scaleDownId = -1;
};

} // namespace PM
