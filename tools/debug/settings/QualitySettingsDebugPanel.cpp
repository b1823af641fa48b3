/*
 * Builds a panel with buttons that change the quality level and rows that show the settings behind
 * it. Build makes the widgets and ends with a first RefreshUI, because the rows start with empty
 * values. The level and step buttons change Quality first and then call RefreshUI, which writes
 * the current level and looks up each row's value again by its key.
 */
#include "tools/debug/settings/QualitySettingsDebugPanel.h"

#include "engine/render/Quality.h"
#include "game/common/performance/DevicePerformance.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

std::string QualityValue(const std::string& key) {
    if (key != "DevicePerformance") return Quality::Read(key);
    constexpr std::array classes = {"None",   "Slow",        "Medium_Slow",
                                    "Medium", "Medium_Fast", "Fast"}; // from -1
    // The class is a number from -1, so adding 1 gives the index: -1 is "None" and 2 is "Medium".
    // A number outside the table makes at throw.
    return classes.at(std::size_t(int(::Performance::DevicePerformance::PerformanceClass()) + 1));
}

} // namespace

DESCRIBE(QualitySettingsDebugPanel) {
    c.Base<DebugPanel>();
}

void QualitySettingsDebugPanel::Build(const Form& form) {
    qualityLevelName = form.Pair("Level", "");
    Form levels = form.Row();
    for (const std::string& name : Quality::Names()) {
        // Captures a copy of the name, since a press comes after the loop has ended.
        levels.Button(name, [this, name] {
            Quality::Set(name);
            RefreshUI();
        });
    }
    Form steps = form.Row();
    steps.Button("Previous", [this] {
        Quality::Decrease(false);
        RefreshUI();
    });
    steps.Button("Next", [this] {
        Quality::Increase(false);
        RefreshUI();
    });
    // RefreshUI walks params, so handles from an earlier Build must go before the new rows are
    // added.
    params.clear();
    AddParams(form, "Values",
              {"PixelLightCount", "ResolutionScaling", "ShadowDistance", "ShadowNearPlaneOffset", "LODBias",
               "MaxLODLevel"});
    AddParams(form, "Modes",
              {"DevicePerformance", "ShadowResolution", "ShadowCascades", "SkinWeights", "BlendWeights",
               "AnisotrophicTextures", "VSyncCount", "ShadowProjection", "ShadowmaskMode", "TextureQuality",
               "AntiAliasing", "Shadows"});
    AddParams(form, "Switches",
              {"SoftParticles", "RealtimeReflectionProbes", "Billboards", "TextureStreaming"});
    form.Button("Refresh", [this] { RefreshUI(); });
    RefreshUI();
}

void QualitySettingsDebugPanel::AddParams(const Form& form, const std::string& heading,
                                          std::initializer_list<const char*> keys) {
    form.Heading(heading);
    for (const char* key : keys) params.push_back(form.Pair(key, ""));
}

void QualitySettingsDebugPanel::RefreshUI() {
    qualityLevelName->valueLabel->SetTextDirectly(Quality::Current().name);
    for (const Handle<KeyValueLabel>& row : params) row->SetLabels(row->key, QualityValue(row->key));
}

} // namespace Lotmark::Performance
