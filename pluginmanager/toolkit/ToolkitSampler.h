#pragma once

#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"

namespace PM {

// Shows a list and two windows on the overlay: ./play --template PluginManager/Toolkit/Sampler
class ToolkitSampler : public engine::Component {
    DESCRIBED(ToolkitSampler)

public:
    engine::Handle<engine::SceneObject> windows;

    void OpenSecond();
    void GoBack();

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OpenStore(ObserverTouchPMGUI& touch); // of the game that was tapped
};

} // namespace PM
