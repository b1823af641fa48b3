#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Shows the lines that traffic and others draw for testers, and clears the streets.
class TrafficDebugPanel final : public DebugPanel {
    DESCRIBED(TrafficDebugPanel)

public:
    static int GetTrafficParameter(std::string_view name) { return name == "X" ? 2 : 1; }

private:
    void Build(const Form& form) override;
};

} // namespace Lotmark::Performance
