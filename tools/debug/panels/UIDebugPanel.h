#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// A button for each window of the driving.
class UIDebugPanel final : public DebugPanel {
    DESCRIBED(UIDebugPanel)

private:
    void Build(const Form& form) override;
};

} // namespace Lotmark::Performance
