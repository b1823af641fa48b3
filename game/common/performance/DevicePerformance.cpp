/*
 * Holds the performance class of the machine and gives plainer shaders to the materials of the
 * renderers in the scenes. A change of class first stores the new value, then swaps shaders by it,
 * then tells the listeners. Both services share one routine that goes through a list of swaps by
 * shader name; they differ in their lists and in whether the class counts.
 */
#include "game/common/performance/DevicePerformance.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/render/GivenShaders.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"

namespace Performance {

using namespace engine;

using Nembrio::Log;

DESCRIBE(DevicePerformanceClass) {
    c.VALUE(None).VALUE(Slow).VALUE(Medium_Slow).VALUE(Medium).VALUE(Medium_Fast).VALUE(Fast);
}
DESCRIBE(DevicePerformance) {
    c.Base<Nembrio::CoreService>();
}
DESCRIBE(DevicePerformanceNew) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// One replacement by exact shader name. An empty ifTransparent means that transparent materials
// are treated like the others.
struct ShaderSwap {
    std::string_view source, replacement;
    std::string_view ifTransparent = {};
};

std::vector<Ref<Material>> LoadedMaterials() {
    std::vector<Ref<Material>> materials;
    for (const Handle<Renderer>& renderer : scenes.FindAll<Renderer>())
        std::ranges::copy_if(renderer->SharedMaterials(), std::back_inserter(materials),
                             [](const Ref<Material>& each) { return bool(each); });
    return materials;
}

void SwapShaders(const std::vector<Ref<Material>>& materials, std::initializer_list<ShaderSwap> swaps) {
    constexpr float transparentMode = 3;
    for (const Ref<Material>& material : materials) {
        for (const ShaderSwap& swap : swaps) {
            // The name is read again for each swap and the loop goes on after a hit, so the order
            // of the list matters. A swap whose source is the replacement of an earlier one would
            // act on the same material in the same pass.
            if (GivenShaders::NameOf(*material) != swap.source) continue;
            bool isTransparent =
                !swap.ifTransparent.empty() && material->GetFloat(PropertyId::Of("_Mode")) == transparentMode;
            GivenShaders::Give(*material, isTransparent ? swap.ifTransparent : swap.replacement);
        }
    }
}

} // namespace

void DevicePerformance::SetPerformanceClass(DevicePerformanceClass newClass) {
    // The exchange stores the new class and compares the old one, so setting the same class again
    // neither swaps shaders nor raises the event. SetShaders below reads the stored class and
    // relies on this order.
    if (std::exchange(Current().performanceClass, newClass) == newClass) return;
    Log::Info("-----> Device Performance changed to: " +
              TextOfValue(ClassOf<DevicePerformanceClass>(), &newClass));
    SetShaders();
    PerformanceClassChanged.Raise();
}

void DevicePerformance::InitPerformance() {
    // Written directly and not through SetPerformanceClass, so PerformanceClassChanged is not
    // raised and a class set earlier is overwritten. The flag is set before the event so that
    // listeners already find it true.
    Current().performanceClass = DevicePerformanceClass::Fast;
    Current().isPerformanceInitialized = true;
    PerformanceInitialized.Raise();
}

void DevicePerformance::SetShaders(bool forced) {
    // None, Slow and Medium_Slow go on; from Medium upwards only a forced call does.
    if (Current().performanceClass >= DevicePerformanceClass::Medium && !forced) return;
    SwapShaders(LoadedMaterials(), {{"Mobile/Diffuse", "Unlit/Texture"},
                                    {"Transparent/Cutout/Diffuse", "Unlit/Transparent Cutout"},
                                    {"Transparent/Diffuse", "Unlit/Transparent"},
                                    {"Mobile/Bumped Diffuse", "Mobile/Diffuse"},
                                    {"Standard (Specular setup)", "Diffuse", "Custom/Unlit/Transparent"},
                                    {"Standard", "Diffuse", "Custom/Unlit/Transparent"},
                                    {"Reflective/Diffuse", "Diffuse"},
                                    {"Custom/GarageDiffuse", "Unlit/Texture"}});
}

void DevicePerformanceNew::Initialize() {
    DeviceIdentifier = Device::Get<Machine>().Model();
}

void DevicePerformanceNew::SetShaders() {
    std::vector<Ref<Material>> materials = LoadedMaterials();
    Log::InfoFormat("SetShaders.materials.Length: {0}", materials.size());
    SwapShaders(materials, {{"Standard", "Mobile/Diffuse"},
                            {"LegacyShaders/Transparent/Diffuse", "LegacyShaders/Diffuse"}});
}

} // namespace Performance
