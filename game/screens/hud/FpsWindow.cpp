/*
 * Averages the frame rate over a test and, if it is too low, lowers the resolution and caps the
 * rate at 30. Hiding or disabling the window ends a test early, and it is then judged by the
 * readings so far.
 */
#include "game/screens/hud/FpsWindow.h"

#include "engine/base/Clock.h"
#include "engine/render/Screen.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(FpsWindow) {
    c.Base<HudWindow>().FIELD(atlas).FIELD(fixGraphicIssue).FIELD(disableMaterialProperties);
    c.FIELD(fpsThreshold).FIELD(testTime).METHOD(StartTimer);
}

void FpsWindow::StartTimer(bool force) {
    if (!label) label = GetBelow<Lotmark::FPSLabel>(true);
    if (!label || test || !(fixGraphicIssue || force)) return;
    fixGraphicIssue = test = true;
    tempTime = sumFps = 0;
    n = 0;
    label->enableFPS = true;
    label->Object().SetActive(true);
}

void FpsWindow::OnFrame() {
    if (!test) return;
    tempTime += FrameTime();
    // Time runs on without a reading, so a test cut short may have none; StopTimer then leaves
    // before dividing.
    if (!label->Fps()) return;
    sumFps += *label->Fps();
    ++n;
    if (tempTime >= testTime) StopTimer();
}

void FpsWindow::StopTimer() {
    if (!std::exchange(test, false) || n == 0) return;
    // A good result clears the flag, so later tests need force.
    if (sumFps / float(n) >= fpsThreshold) fixGraphicIssue = false;
    if (fixGraphicIssue) MakePictureCheaper();
}

void FpsWindow::MakePictureCheaper() {
    int width = Screen::Width(), height = Screen::Height();
    // Only exact divisions are used: 1920x1080 becomes 1280x720, 1366x768 becomes 683x384, and
    // other sizes stay.
    if (width % 3 == 0 && height % 3 == 0) {
        Screen::SetResolution(width / 3 * 2, height / 3 * 2, true);
    } else if (width % 2 == 0 && height % 2 == 0) {
        Screen::SetResolution(width / 2, height / 2, true);
    }
    if (disableMaterialProperties && atlas)
        for (const char* name : {"_Bump", "_Gloss", "_Blend"}) atlas->Set(PropertyId::Of(name), 0.0f);
    Clock::SetFrameRateCap(30);
}

void FpsWindow::OnDisabled() {
    StopTimer();
    HudWindow::OnDisabled();
}

void FpsWindow::OnWillHide() {
    StopTimer();
    HudWindow::OnWillHide();
}

} // namespace Nembrio::UI
