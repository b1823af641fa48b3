#pragma once

#include "framework/ui/localization/Label.h"
#include "pluginmanager/toolkit/SlideListPMGUI.h"

namespace PM {

// Shows a list and two windows on the overlay: ./play --template PluginManager/Toolkit/Sampler
class ToolkitSampler : public engine::Component {
    DESCRIBED(ToolkitSampler)

public:
    engine::Handle<engine::SceneObject> windows;
    engine::Handle<SlideListPMGUI> list;
    engine::Handle<Nembrio::UI::Label> page; // says where the list is

    void OpenSecond();
    void GoBack();

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void ShowPage(int shown);
    void OpenStore(ObserverTouchPMGUI& touch); // of the game that was tapped
};

} // namespace PM
