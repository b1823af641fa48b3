#pragma once

#include "engine/ui/Selectable.h"

namespace Nembrio::UI {

// Put on a window, it gives keyboard and gamepad a place to start: when the window begins to take input, or
// an arrow is pressed, while nothing usable is selected, it selects one of the window's controls.
class DefaultSelection final : public engine::Component {
    DESCRIBED(DefaultSelection)

public:
    engine::Handle<engine::Selectable> first;     // none: the first usable control
    engine::Handle<engine::Selectable> otherwise; // while that can't be used

    void OnLateFrame() override;
    void OnDisabled() override;

private:
    bool TakesInput() const;
    bool IsLatestOfNew() const;
    bool IsOwn(const engine::Handle<engine::Selectable>& control) const;
    engine::Handle<engine::Selectable> Choose() const;

    engine::Handle<engine::Selectable> last;    // where the player was, for coming back from a dialog
    std::int64_t lastFrame = 0;                 // in which he was there
    engine::Handle<engine::Selectable> standIn; // selected until `first` can be used, or the player moves on
    bool tookInput = false;
    bool wasLost = false; // nothing usable was selected in the frame before
};

} // namespace Nembrio::UI
