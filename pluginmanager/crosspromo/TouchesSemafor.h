#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMSemafor.h"

namespace PM {

// Takes the player's touches for an adapter, and gives them back when each who took them is done.
class TouchesSemafor {
public:
    explicit TouchesSemafor(ITouchesDisablingPossible& owner) : owner(owner) {}

    void Disable() {
        semafor.Block();
        owner.TouchesDisableEvent.Raise();
    }
    void Enable() {
        if (!semafor.IsBlocked()) return;
        semafor.Unblock();
        if (!semafor.IsBlocked()) owner.TouchesEnableEvent.Raise();
    }

private:
    ITouchesDisablingPossible& owner;
    PMSemafor semafor{"TOUCHES"};
};

} // namespace PM
