/*
 * Picks the performance tier in force and applies it to the graphics. SetTier looks the tier up in
 * the configuration, stores a copy in PerformanceModule, then gives out shaders, resolution and
 * quality, and starts a routine that warms the shaders up. CurrentTier reads that copy, so the
 * module must have loaded its configuration before a tier is set.
 */
#include "game/common/performance/PerformanceConfigNode.h"

#include "engine/render/Camera.h"
#include "engine/render/GivenShaders.h"
#include "engine/render/Material.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "engine/scene/Routine.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"

#include <ranges>
#include <set>

namespace Performance {

using namespace engine;

using Nembrio::Log;

DESCRIBE(MaterialSettings) {
    c.FIELD(materialPath).FIELD(shader);
}
DESCRIBE(PerformanceTier) {
    c.FIELD(ID).FIELD(qualityLevel).FIELD(materials).FIELD(resolutionRatio).FIELD(viewDistance);
    c.FIELD(graphicsTier).FIELD(maxPedestrians).FIELD(maxTrafficCars).FIELD(maxBirds);
}
DESCRIBE(PerformanceConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(shaderVariants).FIELD(tiers).FIELD(defaultTier);
    c.FIELD(overrideTierInEditor).FIELD(editorTier);
}
DESCRIBE(PerformanceModule) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// Some each frame, so that the loading picture goes on.
Routine WarmUpShaders(Ref<PerformanceConfigNode> node) {
    // Ten variants go as 4, 4 and 2, with a frame's wait after each group. The span points into
    // the node's list, which the node parameter keeps alive between frames.
    constexpr std::size_t atOnce = 4;
    std::span<const std::string> left = node->shaderVariants;
    while (!left.empty()) {
        std::size_t count = std::min(atOnce, left.size());
        Shader::WarmUp(left.first(count));
        left = left.subspan(count);
        co_await NextFrame();
    }
}

} // namespace

void MaterialSettings::LoadMaterial() const {
    static std::map<std::string, Ref<Material>> held; // read anew, one would have its old shader again
    Ref<Material> material = resources.Load<Material>(materialPath);
    if (!material || !GivenShaders::Give(*material, shader))
        return Log::WarningFormat("The material '{0}' cannot get the shader '{1}'.", materialPath, shader);
    // Reached only when the shader was given, so a failed swap holds nothing.
    held[materialPath] = material;
}

const PerformanceTier& PerformanceConfigNode::CurrentTier() {
    static const PerformanceTier none;
    const std::optional<PerformanceTier>& current = PerformanceModule::Current().currentTier;
    return current ? *current : none;
}

void PerformanceConfigNode::SetTier(const std::string& tierID) {
    Log::Info("SetTier: " + tierID);
    PerformanceModule& module = PerformanceModule::Current();
    const PerformanceConfigNode& node = *module.Config();
    auto tier = std::ranges::find(node.tiers, tierID, &PerformanceTier::ID);
    // An unknown id falls back to the default tier; the search fails only when that is missing
    // too.
    if (tier == node.tiers.end())
        tier = std::ranges::find(node.tiers, node.defaultTier, &PerformanceTier::ID);
    // Cleared before the check, so that after a failure CurrentTier answers the defaults and not
    // the former tier.
    module.currentTier.reset();
    if (tier == node.tiers.end()) return Log::ErrorFormat("Tier {0} was not found", tierID);

    module.currentTier = *tier;
    // Runs backwards, so when two entries name one material, the first in the list is given last
    // and stays.
    for (const MaterialSettings& swap : tier->materials | std::views::reverse) swap.LoadMaterial();
    if (tier->resolutionRatio < 1) ReduceScreenResolution(tier->resolutionRatio);
    Quality::graphicsTier = tier->graphicsTier;
    Quality::Set(tier->qualityLevel);
    Start(WarmUpShaders(module.Config())); // the programs depend on the quality
    if (Handle<Camera> camera = Core::UI()->Camera()) camera->allowsHdr = false;
}

void PerformanceConfigNode::ReduceScreenResolution(float ratio) {
    // Rounds to the nearest whole pixel, in the default mode with halves to the even number: 1125
    // at 0.5 gives 562.
    auto scaled = [&](int pixels) { return int(std::nearbyint(float(pixels) * ratio)); };
    Screen::SetResolution(scaled(Screen::Width()), scaled(Screen::Height()), true);
}

void PerformanceConfigNode::SetKeyword(Material& material, bool firstOn, std::string_view firstKey,
                                       std::string_view secondKey) {
    // Sets both keywords each time, so exactly one of the two is on whatever the material had
    // before.
    material.SetKeyword(firstKey, firstOn);
    material.SetKeyword(secondKey, !firstOn);
}

void PerformanceModule::Initialize() {
    config =
        Core::Config()->GetDeserializedPropertyTree<PerformanceConfigNode>(PerformanceConfigNode::configKey);
}

} // namespace Performance
