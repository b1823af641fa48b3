/*
 * Gives a tutorial overlay temporary control over parts of the screen and takes it back again. The
 * active ids are one static list shared by the instances, so an id can be set before its object is
 * enabled, and OnEnabled then picks it up. Beginning, stopping, finishing, enabling and disabling
 * meet in EnableControlOverUIObjects, which shows the children and, through TakeControl, stores an
 * undo step beside each change to the listed things. Letting go runs those steps.
 */
#include "game/progression/tutorials/overlays/TutorialOverlay.h"

#include "engine/ui/Image.h"
#include "framework/ui/controls/Button.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Tutorials {

using namespace engine;
using Nembrio::UI::Button;

DESCRIBE(TutorialOverlay) {
    c.Base<Component>();
    c.FIELD(ID).FIELD(finishOnDisable).FIELD(keepObjectsDisabled).FIELD(closeOverlayButtons);
    c.FIELD(blockedButtons).FIELD(blockedImages).FIELD(disabledObjects).FIELD(UIAnimationsToPlay);
    c.METHOD(BeginOverlay).METHOD(StopOverlay).METHOD(FinishOverlay);
}

namespace {

void SetAlphaOf(Graphic& graphic, float alpha) {
    Color color = graphic.Color();
    color.a = alpha;
    graphic.SetColor(color);
}

} // namespace

void TutorialOverlay::SetOverlayActive(const std::string& id, bool state) {
    // Erasing first keeps an id from being listed twice, so one deactivation is enough however
    // often it was activated.
    std::erase(overlaysActive, id);
    if (state) overlaysActive.push_back(id);
}

bool TutorialOverlay::GetOverlayActive(const std::string& id) {
    return std::ranges::count(overlaysActive, id) > 0;
}

void TutorialOverlay::OnCreated() {
    childObjects.assign(Object().Children().begin(), Object().Children().end());
    for (const Handle<SceneObject>& child : childObjects) child->SetActive(false);
}

void TutorialOverlay::OnEnabled() {
    if (GetOverlayActive(ID)) EnableControlOverUIObjects(true);
    Lotmark::TutorialsHandler::AddOverlay(this);
}

void TutorialOverlay::OnDisabled() {
    Lotmark::TutorialsHandler::RemoveOverlay(this);
    // Finishing also removes the id. Without finishOnDisable an active id stays listed, and the
    // next OnEnabled takes control again.
    if (finishOnDisable && GetOverlayActive(ID)) FinishOverlay();
    EnableControlOverUIObjects(false);
}

void TutorialOverlay::BeginOverlay() {
    Object().SetActive(true);
    SetOverlayActive(ID, true);
    EnableControlOverUIObjects(true);
}

void TutorialOverlay::StopOverlay() {
    SetOverlayActive(ID, false);
    EnableControlOverUIObjects(false);
}

void TutorialOverlay::FinishOverlay() {
    StopOverlay();
    // Control has been let go before the listeners hear of it, so one that begins another overlay
    // finds the screen restored.
    onFinished.Raise();
    onOverlayCompleted.Raise(ID);
}

void TutorialOverlay::EnableControlOverUIObjects(bool state) {
    // A repeated call with the same state returns here. Otherwise OnEnabled and BeginOverlay
    // together could subscribe FinishOverlay twice to one button.
    if (std::exchange(holdsControl, state) == state) return;
    for (const Handle<SceneObject>& child : childObjects) {
        if (child) child->SetActive(state);
    }
    if (state) return TakeControl();
    closing.clear();
    // Newest first matters where a graphic was dimmed twice through overlapping entries: from
    // alpha 1 the second step recorded 0.4, so the first one's 1 must be written last.
    for (; !undoing.empty(); undoing.pop_back()) undoing.back()();
}

void TutorialOverlay::TakeControl() {
    for (const Handle<Button>& button : closeOverlayButtons) {
        if (button) closing.push_back(button->Click.Add({this, [this](Button&) { FinishOverlay(); }}));
    }
    for (const Handle<Image>& image : UIAnimationsToPlay) {
        // What already shines is skipped, so that letting go does not end a shine that was there
        // before. Locked buttons and hidden objects are skipped below for the same reason.
        if (!image || image->HasShine()) continue;
        image->SetShine(true);
        undoing.push_back([image] {
            if (image) image->SetShine(false);
        });
    }
    for (const Handle<Button>& button : blockedButtons) {
        if (!button || !button->IsInteractableSelf()) continue;
        button->SetInteractable(false);
        undoing.push_back([button] {
            if (button) button->SetInteractable(true);
        });
    }
    for (const Handle<SceneObject>& object : disabledObjects) {
        if (!object || !object->IsActiveSelf()) continue;
        object->SetActive(false);
        undoing.push_back([this, object] {
            // The flag is read on letting go, so a change made while the object was hidden still
            // counts.
            if (object && !keepObjectsDisabled) object->SetActive(true);
        });
    }
    for (const Handle<SceneObject>& object : blockedImages) {
        if (object) Dim(*object);
    }
}

void TutorialOverlay::Dim(SceneObject& object) {
    constexpr float dimmedAlpha = 0.4f;
    for (const Handle<Graphic>& graphic : object.GetAllBelow<Graphic>(true)) {
        undoing.push_back([graphic, alpha = graphic->Color().a, wasHit = graphic->IsHitTarget()] {
            if (!graphic) return;
            SetAlphaOf(*graphic, alpha);
            graphic->SetHitTarget(wasHit);
        });
        // This can only lower the alpha: 1 becomes 0.4, while 0.2 stays 0.2. The undo step above
        // must capture the old values before this line.
        SetAlphaOf(*graphic, std::min(graphic->Color().a, dimmedAlpha));
        graphic->SetHitTarget(false);
    }
}

} // namespace Tutorials
