#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// The benchmark's result, the loaded scenes and the shader of the user interface.
class MiscDebugPanel final : public DebugPanel {
    DESCRIBED(MiscDebugPanel)

public:
    std::string uiLightShader;
    std::string uiDefaultShader;

    static void AddBenchmarkResult(const Form& form);

private:
    void Build(const Form& form) override;
    void ShowScenes();

    Form sceneLabels;
};

} // namespace Lotmark::Performance
