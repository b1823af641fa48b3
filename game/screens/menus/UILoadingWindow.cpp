/*
 * Shows the loading text with moving dots and keeps effects silent meanwhile. OnWillShow gives the
 * label room, OnShown measures it, mutes and starts the dots on the host's Update, and OnHidden
 * ends both. Initialize registers the window with MuteAudioSystem, which OnShown and OnHidden then
 * call.
 */
#include "game/screens/menus/UILoadingWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/localization/Label.h"
#include "game/audio/MuteAudioSystem.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UILoadingWindow) {
    c.Base<Nembrio::UI::LoadingWindow>();
    c.FIELD(loadingColor).FIELD(loading).FIELD(background).FIELD(dotChangeDuration).FIELD(audioType);
    c.METHOD(MuteSFX).METHOD(UnmuteSFX);
}

void UILoadingWindow::MuteSFX() {
    Core::Audio()->SetGain(0, audioType);
}

void UILoadingWindow::UnmuteSFX() {
    Core::Audio()->SetGain(1, audioType);
}

void UILoadingWindow::Initialize() {
    LoadingWindow::Initialize();
    MuteAudioSystem::AddWindow(this);
}

// A label learns of another language only once it is seen.
void UILoadingWindow::OnWillShow() {
    constexpr float widest = 1000;
    LoadingWindow::OnWillShow();
    loading->SetAlignment(TextAlignment::MiddleCentre);
    // Undoes the narrow, left-aligned label that KeepPlaceOfWord left behind at the last showing.
    loading->Rect().SetSizeDelta({widest, loading->Rect().SizeDelta().y});
}

// The word keeps its place while the dots grow: the label is as wide as it is with all three.
void UILoadingWindow::KeepPlaceOfWord() {
    // The three dots are set only for measuring; the last line puts back the current number.
    loading->SetParameters("...");
    float width = loading->PreferredSize(engine::Axis::Horizontal) + 8;
    loading->SetAlignment(TextAlignment::MiddleLeft);
    loading->Rect().SetSizeDelta({width, loading->Rect().SizeDelta().y});
    loading->SetParameters(std::string(dots, '.'));
}

void UILoadingWindow::OnShown() {
    LoadingWindow::OnShown();
    KeepPlaceOfWord();
    MuteAudioSystem::MuteSFX();
    moving = Core::TarselHost()->Update.Add({this, &UILoadingWindow::MoveDots});
    background->SetColor(loadingColor);
}

void UILoadingWindow::OnHidden() {
    LoadingWindow::OnHidden();
    MuteAudioSystem::TryUnmuteSFX();
    moving.End();
}

void UILoadingWindow::MoveDots() {
    // Runs on each Update but acts only after dotChangeDuration of real time.
    if (Clock::RealTime() - lastTime <= dotChangeDuration) return;
    lastTime = Clock::RealTime();
    // Counts 0, 1, 2, 3 and then 0 again.
    dots = (dots + 1) % 4;
    loading->SetParameters(std::string(dots, '.'));
}

} // namespace Lotmark
