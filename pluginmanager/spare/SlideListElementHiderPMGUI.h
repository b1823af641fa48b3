#pragma once

#include "pluginmanager/toolkit/SlideListPMGUI.h"

namespace PM {

// Hides all but the focused element of a list that is at rest, or only those outside of its window.
class SlideListElementHiderPMGUI : public engine::Component {
    DESCRIBED(SlideListElementHiderPMGUI)

public:
    engine::Handle<SlideListPMGUI> list; // at first the one on its object
    bool hideOutsideAreaOnly = false;

    void OnCreated() override;

private:
    void ShowAll();
    void HideOthers(int focused);
    bool IsInWindow(const ListElementPMGUI& element) const;
};

} // namespace PM
