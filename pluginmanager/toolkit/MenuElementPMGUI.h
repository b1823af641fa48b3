#pragma once

#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

// A part of a window that has a motion of its own.
class MenuElementPMGUI : public engine::Component {
    DESCRIBED(MenuElementPMGUI)

public:
    engine::Handle<VelkanAnimationPMGUI> velkanAnimation; // at first the one on its object
    engine::Handle<BoundsObjectPMGUI> boundsObject;       // the same

    bool IsAnimationPlayable() const { return velkanAnimation && velkanAnimation->IsDefined(); }
    // Whether it plays, and comes to an end.
    bool IsOnItsWay() const;

    void OnCreated() override;
};

} // namespace PM
