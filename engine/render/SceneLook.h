#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };

// Light that was baked into textures. Kept and read back, not drawn.
struct BakedLight {
    Ref<Texture> color;
    Ref<Texture> direction;
};

// What a scene has everywhere: ambient light, sky and fog. Each scene brings one; that of the active scene
// counts. Under a sky the light and the fog's colour come from the table of the day, see DayTable.h.
class SceneLook final : public Component {
    DESCRIBED(SceneLook)

public:
    // That of the active scene, or a plain one that all scenes without their own share.
    static SceneLook& Active();

    Color ambientColor = Color::White();
    float ambientIntensity = 1;
    Ref<Material> sky;
    bool hasFog = false;
    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor = Color::Grey();
    float fogStart = 0; // metres, for linear fog
    float fogEnd = 300;
    float fogDensity = 0.01f; // for the other two
    std::vector<BakedLight> bakedLights;

    float Daylight() const; // as its sky has it: 1 by day, 0 at night

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
