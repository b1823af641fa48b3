#include "game/screens/menus/UITutorialWindow.h"

#include "framework/core/logging/Log.h"
#include "game/audio/MuteAudioSystem.h"

namespace Lotmark {

DESCRIBE(UITutorialWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(tutorials).METHOD(Populate).METHOD(HideTutorialStep);
}

void UITutorialWindow::SetStepActive(int id, bool isActive) {
    if (id < 0 || id >= std::ssize(tutorials) || !tutorials[id])
        return Nembrio::Log::ErrorFormat("The tutorial window has no panel {0}.", id);
    tutorials[id]->SetActive(isActive);
}

void UITutorialWindow::Initialize() {
    ModalWindow::Initialize();
    MuteAudioSystem::AddWindow(this);
}

void UITutorialWindow::OnShown() {
    ModalWindow::OnShown();
    MuteAudioSystem::MuteSFX();
}

void UITutorialWindow::OnHidden() {
    ModalWindow::OnHidden();
    MuteAudioSystem::TryUnmuteSFX();
}

} // namespace Lotmark
