/*
 * Shows the panels of the lessons by their index and keeps the effects muted from OnShown to
 * OnHidden. Showing and hiding a step both pass through SetStepActive, which checks the index, and
 * closing the window turns off every panel so that none is left over for the next opening.
 */
#include "game/screens/menus/UITutorialWindow.h"

#include "framework/core/logging/Log.h"
#include "game/audio/MuteAudioSystem.h"
#include "game/player/profile/UINameGeneratorWindow.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

DESCRIBE(UITutorialWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(tutorials).FIELD(skipButton);
    c.METHOD(Populate).METHOD(HideTutorialStep).METHOD(AskToSkip);
}

void UITutorialWindow::SetStepActive(int id, bool isActive) {
    // A negative index, one past the end or an empty slot is logged and otherwise ignored: with
    // three panels, 0 to 2 are valid.
    if (id < 0 || id >= std::ssize(tutorials) || !tutorials[id])
        return Nembrio::Log::ErrorFormat("The tutorial window has no panel {0}.", id);
    tutorials[id]->SetActive(isActive);
    if (id == 0 && skipButton) skipButton->SetActive(isActive);
}

// His friends read his name as soon as he is in town, so he takes one before.
void UITutorialWindow::AskToSkip() {
    // Runs only by way of the popup below. The order is to hide this window, ask for the name, and
    // then skip the lessons.
    auto skip = [this] {
        Hide([] { UINameGeneratorWindow::AskBefore(&TutorialsHandler::SkipLessons); }, nullptr);
    };
    UIPopup::Show("SkipLessons", true, {this, skip});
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
    // Panel 0 takes the skip button with it.
    for (int id = 0; id < std::ssize(tutorials); ++id) HideTutorialStep(id);
    MuteAudioSystem::TryUnmuteSFX();
}

} // namespace Lotmark
