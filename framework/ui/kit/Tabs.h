#pragma once

#include "framework/ui/controls/Toggle.h"
#include "framework/ui/controls/ToggleGroup.h"

namespace Nembrio::UI {

// One choice of the Tabs above it.
class Tab final : public Toggle {
    DESCRIBED(Tab)

public:
    engine::Handle<engine::SceneObject> page; // active while the tab is chosen; may be none

    void OnEnabled() override;
    void OnStarted() override;

private:
    void Follow(bool isChosen);
};

// A row of tabs of which one is chosen, at first the first. "Previous" turns to the left, "Next" to the
// right.
class Tabs final : public ToggleGroup {
    DESCRIBED(Tabs)

public:
    engine::Event<int> Changed;

    int Chosen() const; // among the active tabs; -1 while there is none
    void Choose(int index);

    void OnFrame() override;

private:
    void Turn(int by);
};

} // namespace Nembrio::UI
