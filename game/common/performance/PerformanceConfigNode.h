#pragma once

#include "engine/render/Material.h"
#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"

namespace Performance {

// A shader that a tier gives to a material.
struct MaterialSettings {
    std::string materialPath;
    std::string shader;

    void LoadMaterial() const;
};

// How fine a picture and how much of the town's life a machine can afford.
struct PerformanceTier {
    std::string ID = {};
    int qualityLevel = 0; // of content/quality.xml
    std::vector<MaterialSettings> materials = {};
    float resolutionRatio = 1; // below 1: full screen with fewer pixels
    float viewDistance = 400;  // metres
    int graphicsTier = 0;
    int maxPedestrians = 10;
    int maxTrafficCars = 10;
    int maxBirds = 20;
};

// The tiers, and which of them is in force. Features read it when they start; how far one sees follows at
// once.
class PerformanceConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(PerformanceConfigNode)

public:
    static constexpr const char* configKey = "PerformacneConfigNode";

    static const PerformanceTier& CurrentTier();    // the defaults while there is none
    static void SetTier(const std::string& tierID); // for an unknown id the default one

    static void ReduceScreenResolution(float ratio);
    static void SetKeyword(engine::Material& material, bool firstOn, std::string_view firstKey,
                           std::string_view secondKey);

    std::vector<std::string> shaderVariants; // the shaders that are prepared with each tier
    std::vector<PerformanceTier> tiers;
    std::string defaultTier;
    // A configuration may set these; nothing depends on them.
    bool overrideTierInEditor = false;
    std::string editorTier;

    std::string Key() const override { return configKey; }
};

// Holds the tiers while the services run.
class PerformanceModule final : public Nembrio::RunningService<PerformanceModule> {
    DESCRIBED(PerformanceModule)

public:
    std::optional<PerformanceTier> currentTier;

    const engine::Ref<PerformanceConfigNode>& Config() const { return config; }

protected:
    void Initialize() override;
    void Deinitialize() override {}

private:
    engine::Ref<PerformanceConfigNode> config;
};

} // namespace Performance
