#pragma once

#include "engine/render/SceneLook.h"

namespace Performance {

// Gives each graphic on and below its object a material of its own with another depth test.
class CustomRenderQueue final : public engine::Component {
    DESCRIBED(CustomRenderQueue)

public:
    int comparison = 8; // the shaders' _DepthCompare; this one always passes

    void OnEnabled() override;
};

// Switches the baked light of the scene between day and night, also by the keys D and N.
class CustomLightmapSwitcher final : public engine::Component {
    DESCRIBED(CustomLightmapSwitcher)

public:
    engine::Ref<engine::Texture> daylightDir, daylightColor, nightlightDir, nightlightColor;
    bool startAsNight = false;

    void LoadDayLightmaps() { Install(true); }
    void LoadNightLightmaps() { Install(false); }
    void SwitchLightmaps() { Install(!isDay); }

    void OnStarted() override { Install(!startAsNight); }
    void OnFrame() override;

private:
    void Install(bool day);

    bool isDay = true;
};

// Sets the scene's fog as the catalogue of devices has it for this machine.
class FogController final : public engine::Component {
    DESCRIBED(FogController)

public:
    bool isFogActive = true;

    void SetValues(float multiplier);
    void ChangeActive();
    void OnStarted() override;
};

// Joins the meshes below its object, which must not move any more.
class StaticBatching final : public engine::Component {
    DESCRIBED(StaticBatching)

public:
    void OnStarted() override;
};

} // namespace Performance
