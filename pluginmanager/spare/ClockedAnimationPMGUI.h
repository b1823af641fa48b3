#pragma once

#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

// One property of an object that moves by a clock of its own, without a VelkanAnimationPMGUI.
struct ClockedAnimationPMGUI : AnimationContainerPMGUI {
    TimeMode timeMode = TimeMode::RealTime;
    double startTime = 0; // seconds of that clock

    void Start() { startTime = Now(); }
    bool MoveNext(engine::Transform& transform) const; // to where it is now; false outside of its time
    void Reset(engine::Transform& transform);          // begins anew

private:
    double Now() const;
};

} // namespace PM
