/*
 * Lets a tester turn through four pages of rendering and physics settings, and lengthen frames on
 * purpose. Build() gathers the camera, the sun and the starting resolution, then ShowPage() clears
 * the page column and calls the one method that fills it. The handlers work on the members, so
 * those must be set before a page is shown. The benchmark lines and GPUBoundPanel stand outside
 * the page column and survive a turn of the page. GPUBoundPanel puts the thread that calls
 * OnFrame() to sleep; it gives the graphics hardware no extra work.
 */
#include "tools/debug/settings/PerformanceSettingsEditor.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/scene/Layers.h"
#include "framework/core/logging/Log.h"
#include "game/common/performance/DeviceCatalogues.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/common/performance/PerLayerCulling.h"
#include "tools/debug/panels/MiscDebugPanel.h"
#include "tools/debug/settings/CameraDebugPanel.h"
#include "tools/debug/settings/LightningDebugPanel.h"

#include <cmath>
#include <thread>

namespace Lotmark::Performance {

using namespace engine;

namespace {

// In the order of the pages array in ShowPage(), which uses the same index for both.
constexpr std::array pageNames = {"Camera and culling", "Fog and light", "Screen, quality and frame rate",
                                  "Physics step and shaders"};
// Entry 0 means no fog; the others sit at the numbers of their FogMode.
constexpr std::array fogNames = {"OFF", "Linear", "Exponential", "ExponentialSquared"};
constexpr std::array shadowNames = {"None", "Hard", "Soft"};
// Maps the numbers of LightChangeShadowsType() to kinds. They differ from the order of ShadowKind,
// by which shadowNames is indexed: number 1 is Soft, whose name stands at place 2.
constexpr std::array shadowsByNumber = {ShadowKind::None, ShadowKind::Soft, ShadowKind::Hard};
// Layers 0 to 30 can be chosen for editing, although distances has room for 32.
constexpr int editableLayers = 31;

// Brings an index into 0 to count - 1 from either side. In C++ -1 % 4 is -1, so adding 4 and
// taking the remainder again gives 3, while 4 becomes 0. The count must be above zero.
int Wrapped(int index, int count) {
    return (index % count + count) % count;
}

} // namespace

DESCRIBE(PerformanceSettingsEditor) {
    c.Base<DebugPanel>();
}

DESCRIBE(GPUBoundPanel) {
    c.Base<Component>();
}

void PerformanceSettingsEditor::Build(const Form& form) {
    // Taken once only. A later build would otherwise measure shares against a size the tester has
    // already reduced.
    if (!originalResolution) originalResolution = Screen::Current();
    directionalLight = LightningDebugPanel::FindLight();
    Handle<Camera> camera = CameraDebugPanel::GameplayCamera();
    // Distances are read from the camera only when it is a new one. ChangeCulling() writes
    // multiplied values to the camera, so reading them back on each opening would apply the
    // multiplier again at the next edit.
    if (std::exchange(carCamera, camera) != camera && camera) distances = camera->cullDistances;

    Form turning = form.Row();
    turning.Button("Previous page", [this] { PreviousPanel(); });
    turning.Button("Next page", [this] { NextPanel(); });
    page = form.Column("Page");
    ShowPage(actualPanelIndex);
    Get<GPUBoundPanel>()->Init(form);
    MiscDebugPanel::AddBenchmarkResult(form);
}

void PerformanceSettingsEditor::ShowPage(int index) {
    using Editor = PerformanceSettingsEditor;
    constexpr std::array pages = {&Editor::AddCameraPage, &Editor::AddLightPage, &Editor::AddScreenPage,
                                  &Editor::AddStepPage};
    actualPanelIndex = Wrapped(index, int(pages.size()));
    page.Clear();
    page.Heading(
        Format("{0}/{1}  {2}", actualPanelIndex + 1, pages.size(), pageNames[std::size_t(actualPanelIndex)]));
    (this->*pages[std::size_t(actualPanelIndex)])();
}

void PerformanceSettingsEditor::AddCameraPage() {
    constexpr float clippingUnit = 200; // metres
    if (!carCamera) return void(page.Label("There is no gameplay camera here."));
    // The slider counts in units of 200 m, so its range of 0.05 to 5 means 10 to 1000 metres.
    page.Slider(
        "Far plane, in 200 m", {0.05f, 5}, [this] { return carCamera->far / clippingUnit; },
        [this](float value) { carCamera->far = value * clippingUnit; });
    Form layers = page.Row();
    layers.Button("Previous layer", [this] { ChooseCullingLayer(cullingIndex - 1); });
    layers.Button("Next layer", [this] { ChooseCullingLayer(cullingIndex + 1); });
    cullingSlider = page.Slider(
        "Culling", {0, 1000}, [this] { return distances[std::size_t(cullingIndex)]; },
        [this](float metres) { ChangeCulling(metres); });
    // Gives the new slider its layer's name at once, keeping the layer chosen on an earlier visit.
    ChooseCullingLayer(cullingIndex);
}

void PerformanceSettingsEditor::ChooseCullingLayer(int index) {
    cullingIndex = Wrapped(index, editableLayers);
    const std::string& name = Layers::Name(cullingIndex);
    cullingSlider->displayName = Format("Layer {0}: {1}", cullingIndex, name.empty() ? "Not used" : name);
    // The slider stays the same for all layers, so it has to fetch the value of the new one.
    cullingSlider->Refresh();
}

void PerformanceSettingsEditor::ChangeCulling(float metres) {
    if (!carCamera) return;
    distances[std::size_t(cullingIndex)] = metres;
    float multiplier = ::Performance::IosDevicesConfigHelper::GetCameraDistanceMultiplier();
    // All layers are computed afresh from the plain distances, not just the edited one, so
    // repeated edits do not pile up the multiplier. With a multiplier of 0.5, a layer set to 100 m
    // reaches the camera as 50 m each time.
    std::ranges::transform(distances, carCamera->cullDistances.begin(),
                           [=](float distance) { return distance * multiplier; });
}

void PerformanceSettingsEditor::AddLightPage() {
    const SceneLook& look = SceneLook::Active();
    fogIndex = look.hasFog ? int(look.fogMode) : 0;
    fogModeLabel = page.Pair("Fog", fogNames[std::size_t(fogIndex)])->valueLabel;
    page.Button("Next fog mode", [this] { ChangeMode(); });
    Handle<Light> sun = directionalLight;
    if (!sun) return void(page.Label("There is no sun here."));
    LightningDebugPanel::AddSwitchAndIntensity(page, sun);
    page.Slider(
        "Shadow bias", {0, 2}, [sun] { return sun->shadowBias; },
        [sun](float value) { sun->shadowBias = value; });
    page.Slider(
        "Shadow normal bias", {0, 3}, [sun] { return sun->shadowNormalBias; },
        [sun](float value) { sun->shadowNormalBias = value; });
    lightShadowLabel = page.Pair("Shadows", "")->valueLabel;
    Form kinds = page.Row();
    for (int i = 0; i < std::ssize(shadowsByNumber); ++i)
        kinds.Button(shadowNames[std::size_t(shadowsByNumber[std::size_t(i)])],
                     [this, i] { LightChangeShadowsType(i); });
    // The number -1 lies outside the table, so this changes no shadows and only fills in the
    // label.
    LightChangeShadowsType(-1);
}

void PerformanceSettingsEditor::ChangeMode() {
    // Goes from the last kind back to "OFF". The fog's mode is left alone while it is off, since 0
    // stands here for no fog and not for a mode.
    fogIndex = Wrapped(fogIndex + 1, int(fogNames.size()));
    SceneLook& look = SceneLook::Active();
    look.hasFog = fogIndex != 0;
    if (look.hasFog) look.fogMode = FogMode(fogIndex);
    if (fogModeLabel) fogModeLabel->SetTextDirectly(fogNames[std::size_t(fogIndex)]);
}

void PerformanceSettingsEditor::LightChangeShadowsType(int typeOfShadow) {
    if (!directionalLight) return;
    if (typeOfShadow >= 0 && typeOfShadow < std::ssize(shadowsByNumber))
        directionalLight->shadows = shadowsByNumber[std::size_t(typeOfShadow)];
    if (lightShadowLabel)
        lightShadowLabel->SetTextDirectly(
            Format("Type: {0}", shadowNames[std::size_t(directionalLight->shadows)]));
}

void PerformanceSettingsEditor::AddScreenPage() {
    page.Slider(
        "Resolution", {0.25f, 1},
        [this] { return float(Screen::Current().width) / float(originalResolution->width); },
        [this](float share) { ChangeResolution(share); });
    page.Slider(
        "Quality level", {0, float(Quality::Names().size() - 1), true},
        [] { return float(Quality::Level()); }, [](float level) { Quality::Set(int(level), false); });
    page.Slider(
        "Frames per second, at most", {10, 120, true}, [] { return Clock::FrameRateCap(); },
        [](float rate) { Clock::SetFrameRateCap(rate); });
}

void PerformanceSettingsEditor::ChangeResolution(float share) {
    // A share that is not finite must be stopped here, as its conversion to int below would be
    // undefined.
    if (!originalResolution || !std::isfinite(share)) return;
    // Both sides shrink by the same share and lose their fractions: 0.5 of 1920 by 1080 gives 960
    // by 540. A share so small that one side becomes 0 is ignored.
    int width = int(float(originalResolution->width) * share),
        height = int(float(originalResolution->height) * share);
    if (width <= 0 || height <= 0) return;
    Screen::SetResolution(width, height, Screen::IsFullScreen());
    // Logs what the screen reports after the request, not the size that was asked for.
    Resolution now = Screen::Current();
    Nembrio::Log::Info(Format("{0} x {1} @ {2}Hz", now.width, now.height, now.refreshRate));
}

void PerformanceSettingsEditor::AddStepPage() {
    page.Slider(
        "Time step", {0.01f, 0.05f}, [] { return physicsSettings.StepTime(); },
        [](float seconds) { physicsSettings.SetStepTime(seconds); });
    page.Button("Use plainer shaders", &::Performance::DevicePerformanceNew::SetShaders);
}

void GPUBoundPanel::Init(const Form& form) {
    form.Heading("Longer frames, while this panel is open");
    time = form.Pair("Milliseconds", ToText(counter))->valueLabel;
    Form buttons = form.Row();
    buttons.Button("Increase", [this] { SetCounter(counter + 1); });
    buttons.Button("Reset", [this] { SetCounter(0); });
}

void GPUBoundPanel::SetCounter(int milliseconds) {
    // The number is kept before the label shows it; the label exists only once Init() has run.
    counter = milliseconds;
    time->SetContent(counter);
}

void GPUBoundPanel::OnFrame() {
    std::this_thread::sleep_for(std::chrono::milliseconds(counter));
}

} // namespace Lotmark::Performance
