/*
 * Chooses which hint is shown and holds back input around it. The host's Update shows or hides the
 * window as overlays come and go; the late frame then picks a hint through ChooseHint, and Follow
 * stores it with its controls. From that state the spotlight is drawn, and Block or LetGo sets the
 * input fence and the back key. Fence, back key and spotlight have to agree, so each late frame
 * sets them all from the same decision.
 */
#include "game/progression/tutorials/overlays/TutorialHintsWindow.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/ModalWindow.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/LoadingCover.h"
#include "game/progression/tutorials/overlays/Spotlight.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"
#include "game/ui/windows/BlockRequestBack.h"
#include "game/ui/windows/UIPopup.h"

namespace Tutorials {

using namespace engine;
using Lotmark::LoadingCover;
using Nembrio::UI::Button;

DESCRIBE(TutorialHintsWindow) {
    c.Base<Nembrio::UI::HudWindow>();
    c.Order(Hook::LateFrame, 100); // after the windows have chosen their own selection
    c.FIELD(spotlight).FIELD(backKey).FIELD(patience).METHOD(AnswerBackKey);
}

namespace {

constexpr int framesBetweenLooks = 10; // for hints that block nothing, and may wait through a whole drive

bool DoesADialogWaitForAnswer() {
    auto dialog = As<Nembrio::UI::ModalWindow>(Core::UI()->GetCurrentFocusedWindow());
    return !Lotmark::UIPopup::Displayed().empty() || (dialog && dialog->IsEnabled() && !LoadingCover::IsUp());
}

} // namespace

void TutorialHintsWindow::Initialize() {
    HudWindow::Initialize();
    // Gathered once, and the order counts: ChooseHint takes the first hint that has something to
    // show.
    hints = Object().GetAllBelow<TutorialHint>(true);
    // Lasts until Deinitialize, also while the window is hidden, since this is what brings it
    // back.
    watching = Core::TarselHost()->Update.Add({this, &TutorialHintsWindow::ShowWhileNeeded});
}

void TutorialHintsWindow::Deinitialize() {
    watching.End();
    HudWindow::Deinitialize();
}

void TutorialHintsWindow::ShowWhileNeeded() {
    bool isNeeded = TutorialOverlay::IsAnyActive();
    if (isNeeded && IsHidden()) ShowWithoutTransition();
    if (!isNeeded && IsVisible()) HideWithoutTransition();
}

// Gives up everything held, or muted shortcuts and pale controls would outlast the window.
void TutorialHintsWindow::OnDisabled() {
    Follow(nullptr, {});
    if (spotlight) spotlight->Clear();
    LetGo();
    HudWindow::OnDisabled();
}

bool TutorialHintsWindow::IsBlocking() const {
    return backKey->IsActive();
}

void TutorialHintsWindow::OnLateFrame() {
    bool mayBlock =
        std::ranges::any_of(hints, [](const auto& hint) { return hint->IsActive() && hint->blocks; });
    // One control that is gone, inactive or locked is enough to make the choice stale, so the hint
    // never points at it until the next regular look.
    bool isStale = shown && (!shown->IsActive() || !std::ranges::all_of(controls, [](const auto& control) {
                       return control && control->IsActive() && control->IsInteractable();
                   }));
    if (mayBlock || isStale || Clock::FrameCount() % framesBetweenLooks == 0) ChooseHint();

    // Between two targets a window changes, and a press in that moment would lead him astray.
    bool isAsked = !shown && mayBlock && DoesADialogWaitForAnswer();
    // Counts only the time in which a blocking hint is due but has no target. With a patience of
    // 3, input is held for up to 3 seconds and then freed until a target turns up, so a missing
    // target can't lock the player out. Under a loading picture the count stays at 0.
    waited = shown || isAsked || !mayBlock || LoadingCover::IsUp() ? 0 : waited + Clock::UnscaledFrameTime();
    bool blocks = shown ? shown->blocks : mayBlock && !isAsked && waited < patience;

    if (shown) shown->CountShown(Clock::UnscaledFrameTime());
    if (shown)
        spotlight->Show(*shown, controls, alsoUsable);
    else
        blocks ? spotlight->BlockAll() : spotlight->Clear();
    blocks ? Block() : LetGo();
}

void TutorialHintsWindow::ChooseHint() {
    if (LoadingCover::IsUp()) {
        // Hints with limited seconds get their full time again after each loading picture.
        for (const Handle<TutorialHint>& hint : hints) hint->BeginAnew();
    }
    if (LoadingCover::IsUp() || !Lotmark::UIPopup::Displayed().empty()) return Follow(nullptr, {});
    for (const Handle<TutorialHint>& hint : hints) {
        if (!hint->IsActive()) continue;
        if (std::optional<TutorialHint::Controls> found = hint->FindControls()) return Follow(hint, *found);
    }
    Follow(nullptr, {});
}

void TutorialHintsWindow::Follow(Handle<TutorialHint> hint, TutorialHint::Controls found) {
    // With nothing changed, the subscriptions to the buttons stay as they are.
    if (hint == shown && found == controls) return;
    // Only a new hint moves the selection; when just its controls change, the player keeps what he
    // has selected.
    if (hint && hint != shown) SelectFirst(*hint, found);
    shown = hint;
    controls = std::move(found);
    alsoUsable = hint ? hint->FindAlsoUsable() : TutorialHint::Controls();
    // The former clicks go before new ones are added, so that a button of an earlier hint can't
    // finish an overlay.
    presses.clear();
    if (!hint || !hint->finishesOverlay) return;
    Handle<TutorialOverlay> overlay = hint->GetAbove<TutorialOverlay>();
    for (const Handle<Selectable>& control : controls) {
        if (Handle<Button> button = As<Button>(control))
            presses.push_back(button->Click.Add([overlay](Button&) { overlay->FinishOverlay(); }));
    }
}

// A hint that selects its target needs at least one control. The first choice comes second and so
// wins over the front one.
void TutorialHintsWindow::SelectFirst(const TutorialHint& hint, const TutorialHint::Controls& found) {
    if (hint.selectsTarget) found.front()->Select();
    for (const Handle<Selectable>& control : found) {
        if (control->Object().Name() == hint.firstChoice) control->Select();
    }
}

// A window that has just asked for the back key must not get it.
void TutorialHintsWindow::Block() {
    TutorialHint::Controls usable = controls;
    usable.insert(usable.end(), alsoUsable.begin(), alsoUsable.end());
    fence.KeepTo(usable);
    // If another request has come on top, switching the key off and on files its own anew.
    if (Lotmark::UIBackManager::TopMostButtonToExecute() != backKey->RequestData())
        backKey->SetEnabled(false);
    backKey->SetEnabled(true);
}

void TutorialHintsWindow::LetGo() {
    fence.Lift();
    if (backKey) backKey->SetEnabled(false);
}

// The key presses the target of a hint that closes its window, and otherwise offers the exit
// popup. While loading without such a hint it does nothing.
void TutorialHintsWindow::AnswerBackKey() {
    Handle<Button> closer = shown && shown->closesWindow ? As<Button>(controls.front()) : nullptr;
    if (closer)
        closer->Press();
    else if (!LoadingCover::IsUp())
        Lotmark::GameplayCommands::ShowExitPopup();
}

} // namespace Tutorials
