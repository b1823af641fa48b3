/*
 * Shows five figures from the platform manager's FrameRate and keeps one box within reach of the
 * static calls through frameRateBox. Reset and the refresh interval act on the manager's own
 * FrameRate, not on a copy. Showing the box therefore starts those measurements anew, because
 * Counter::Show calls Reset.
 */
#include "tools/debug/tester/FPSCounter.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/FrameRate.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(FPSCounter) {
    c.Base<Counter>();
}

namespace {

Handle<FPSCounter> frameRateBox;

} // namespace

Handle<FPSCounter> FPSCounter::Instance() {
    return frameRateBox;
}

void FPSCounter::Create(Handle<SceneObject> parent) {
    Handle<SceneObject> place =
        parent ? parent->CreateChild("FPSCounter") : scenes.Active()->Create("FPSCounter");
    place->Add<FPSCounter>();
}

void FPSCounter::OnCreated() {
    PMLogger::Info(*this, "Initialize v.2.5.0");
    frameRateBox = this;
    frameRate = PlatformPluginManager::Instance()->frameRate;
    // One for each line that Text writes; Area takes the box's height from it.
    displayLinesCount = 5;
    counterWidthRatio = 0.21f;
    displayPosition = defaultPosition = DisplayPositionEnum::BottomRight;
    // Last, since it may run UpdateParameters, which needs frameRate and defaultPosition.
    Counter::OnCreated();
}

void FPSCounter::ShowFPS() {
    // OnCreated of the new box sets frameRateBox, which the next line uses.
    if (!frameRateBox) Create(nullptr);
    frameRateBox->Show();
}

void FPSCounter::HideFPS() {
    if (frameRateBox) frameRateBox->Hide();
}

bool FPSCounter::IsFpsShown() {
    return frameRateBox && frameRateBox->IsShown();
}

void FPSCounter::ResetMinimumFPS(float everySeconds, int times) {
    if (frameRateBox) frameRateBox->frameRate->ResetLowest(everySeconds, times);
}

void FPSCounter::Reset() {
    frameRate->Reset();
}

void FPSCounter::UpdateParameters() {
    std::optional<float> seconds = ParseFloat(PluginManager::GetRemoteParameter("PM_FPS_FRQ"));
    // A missing, unreadable, zero or negative value leaves the interval as it was.
    if (seconds.value_or(0) > 0) frameRate->refreshSeconds = *seconds;
    displayPosition = GetDisplayPosition("PM_FPS_POS");
    ShowOrHide("PM_SHOW_FPS");
}

std::string FPSCounter::Text() const {
    return Format(Culture::Device(),
                  "FPS: {0:F2}\nMAX FPS: {1:F2}\nMIN FPS: {2:F2}\nAVG FPS: <b>{3:F1}</b>\nMIN FPS(t): {4:F2}",
                  frameRate->LastMeasured(), frameRate->Highest(), frameRate->Lowest(), frameRate->Average(),
                  frameRate->LowestRecent());
}

} // namespace PM::Testing
