#pragma once

#include "pluginmanager/toolkit/SlideListPMGUI.h"

namespace PM {

// Fills a SlideListPMGUI with the objects below its own, in their order.
class ListManagerPMGUI : public engine::Component {
    DESCRIBED(ListManagerPMGUI)

public:
    engine::Handle<SlideListPMGUI> list;
    bool matchListWidthToScreen = false; // makes the list's window as wide as the screen
    float widthMargin = 0;               // pixels that stay free on each side

    void OnStarted() override;

protected:
    // The elements, in their order.
    virtual std::vector<engine::Handle<ListElementPMGUI>> CreateListElements();
    virtual void ClearList();

    std::vector<engine::Handle<engine::SceneObject>> Children() const;

private:
    void MatchListSizeToScreen();
};

} // namespace PM
