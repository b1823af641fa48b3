#pragma once

#include "tools/debug/tester/Counter.h"

namespace PM {
class FrameRate;
}

namespace PM::Testing {

// Shows what the plug-in manager measures of the frame rate. That goes on while the box is hidden.
class FPSCounter final : public Counter {
    DESCRIBED(FPSCounter)

public:
    static engine::Handle<FPSCounter> Instance();
    static void Create(engine::Handle<engine::SceneObject> parent);

    static void ShowFPS();
    static void HideFPS();
    static bool IsFpsShown();
    static void ResetMinimumFPS(float everySeconds, int times);

    void Reset() override;
    void UpdateParameters() override;

    void OnCreated() override;

private:
    std::string Text() const override;

    engine::Handle<FrameRate> frameRate;
};

} // namespace PM::Testing
