#pragma once

#include "engine/render/Material.h"
#include "framework/ui/windows/HudWindow.h"
#include "game/ui/labels/FPSLabel.h"

namespace Nembrio::UI {

// Holds the frame-rate label. On request it watches that for a while, and makes the picture cheaper when the
// machine is too slow.
class FpsWindow final : public HudWindow {
    DESCRIBED(FpsWindow)

public:
    engine::Ref<engine::Material> atlas;
    bool fixGraphicIssue = false;           // cleared once the machine has proved fast enough
    bool disableMaterialProperties = false; // the atlas loses its relief and gloss too
    float fpsThreshold = 0;
    float testTime = 10; // seconds

    void StartTimer(bool force);
    void StopTimer();
    bool IsMeasuring() const { return test; }

    void OnFrame() override;
    void OnDisabled() override;

protected:
    void OnWillHide() override;

private:
    void MakePictureCheaper();

    engine::Handle<Lotmark::FPSLabel> label;
    bool test = false;
    float tempTime = 0; // seconds
    float sumFps = 0;
    int n = 0; // frames with a reading
};

} // namespace Nembrio::UI
