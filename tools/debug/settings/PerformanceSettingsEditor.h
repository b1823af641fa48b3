#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Screen.h"
#include "tools/debug/window/DebugPanel.h"

#include <array>
#include <optional>

namespace Lotmark::Performance {

// Four pages of what makes a frame cheaper or dearer.
class PerformanceSettingsEditor final : public DebugPanel {
    DESCRIBED(PerformanceSettingsEditor)

public:
    void NextPanel() { ShowPage(actualPanelIndex + 1); }
    void PreviousPanel() { ShowPage(actualPanelIndex - 1); }
    void ChangeCulling(float metres);              // of the layer under edit
    void ChangeMode();                             // of the fog: off, then each of its kinds
    void LightChangeShadowsType(int typeOfShadow); // 0 none, 1 soft, 2 hard
    void ChangeResolution(float share);            // of the size at the first opening

private:
    void Build(const Form& form) override;
    void ShowPage(int index);
    void AddCameraPage();
    void AddLightPage();
    void AddScreenPage();
    void AddStepPage();
    void ChooseCullingLayer(int index);

    Form page;
    int actualPanelIndex = 0;
    engine::Handle<engine::Camera> carCamera;
    std::array<float, 32> distances = {}; // metres by layer, before the device's multiplier
    int cullingIndex = 0;
    engine::Handle<PropertySlider> cullingSlider;
    int fogIndex = 0;
    engine::Handle<engine::Light> directionalLight;
    std::optional<engine::Resolution> originalResolution;
    engine::Handle<UI::Label> fogModeLabel, lightShadowLabel;
};

// Makes each frame longer by so many milliseconds.
class GPUBoundPanel final : public engine::Component {
    DESCRIBED(GPUBoundPanel)

public:
    void Init(const Form& form);
    void OnFrame() override;

private:
    void SetCounter(int milliseconds);

    int counter = 0;
    engine::Handle<UI::Label> time;
};

} // namespace Lotmark::Performance
