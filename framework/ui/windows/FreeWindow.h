#pragma once

#include "framework/ui/windows/FocusableWindow.h"

namespace Nembrio::UI {

// A window beside the others, outside the history. It gives up the focus as soon as it begins to hide.
class FreeWindow : public FocusableWindow {
    DESCRIBED(FreeWindow)

public:
    using FocusableWindow::Hide;
    void Hide(const engine::Ref<HideCallArgs>& args) override;
};

} // namespace Nembrio::UI
