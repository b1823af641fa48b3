/*
 * Runs a full-screen window through Closed, Opening, Open and Closing. Open and Close either jump
 * straight to the end state or go through Begin, which starts a routine that moves the window and
 * its children over several frames and finishes in EndRun. InterruptRun settles a run that is
 * still going before the next one starts, so the two never overlap. SetState is where the state
 * changes and where the events of MenuManagerPMGUI are raised; ShowPlace puts the window where its
 * state wants it.
 */
#include "pluginmanager/toolkit/MenuWindowPMGUI.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "pluginmanager/toolkit/DragObserverPMGUI.h"
#include "pluginmanager/toolkit/MenuManagerPMGUI.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"

namespace PM {

using namespace engine;

DESCRIBE(MenuAnimationMode) {
    c.VALUE(ChildrenSequential).VALUE(ChildrenSimultaneous).VALUE(ChildrenSequentialOnlyEnable);
    c.VALUE(ChildrenSimultaneousOnlyEnable);
}
DESCRIBE(WindowPlacementData) {
    c.FIELD(defaultOffscreenPosition).FIELD(defaultOffscreenMargin).FIELD(useLocalPosition);
}
DESCRIBE(MenuWindowPMGUI) {
    c.Base<MenuElementPMGUI>();
    c.FIELD(defaultPlacementData).FIELD(animationMode).FIELD(isDefault).FIELD(isLockingMenu);
    c.FIELD(guiZPosition).METHOD(Open).METHOD(OpenImmediate).METHOD(Close).METHOD(CloseImmediate);
}

void MenuWindowPMGUI::OnCreated() {
    MenuElementPMGUI::OnCreated();
    Object().GetOrAdd<CanvasGroup>()->SetInteractable(false);
    OlvexCameraScript::SizeChanged.Add(this, &MenuWindowPMGUI::FollowScreen);
    // A window that is already Open goes through the whole opening again, so MenuOpen and
    // MenuOpened are raised once more. One that is still Opening is left to finish.
    scenes.loaded.Add(this, [this](Handle<engine::Scene>) { // the new scene is greeted
        if (state == MenuState::Open) Open();
    });
}

void MenuWindowPMGUI::OnStarted() {
    // TakeScreen has to come first: it centres the window and calls InitStartValues there, before
    // ShowPlace may send it off the screen.
    TakeScreen();
    ShowPlace();
    MenuManagerPMGUI::Instance().RegisterElement(this);
}

// A window that is switched off in the middle of a run is settled at once: Opening becomes Open,
// Closing becomes Closed, and ShowPlace puts it there.
void MenuWindowPMGUI::OnDisabled() {
    if (!isAnimating) return;
    InterruptRun();
    ShowPlace();
}

void MenuWindowPMGUI::OnDestroyed() {
    MenuManagerPMGUI::Instance().RemoveElement(this);
}

bool MenuWindowPMGUI::IsAnimationMovementDefined() const {
    return IsAnimationPlayable() && velkanAnimation->IsTypeDefined(AnimationType::Move);
}

bool MenuWindowPMGUI::MovesTogether() const {
    return animationMode == MenuAnimationMode::ChildrenSimultaneous ||
           animationMode == MenuAnimationMode::ChildrenSimultaneousOnlyEnable;
}

std::vector<Handle<MenuElementPMGUI>> MenuWindowPMGUI::MovingChildren() const {
    std::vector<Handle<MenuElementPMGUI>> children = Object().GetAllBelow<MenuElementPMGUI>();
    // The window is a MenuElementPMGUI too and must not count as its own child. What remains has a
    // playable animation, which is why callers use velkanAnimation without a check.
    std::erase_if(children,
                  [this](const auto& child) { return child.Get() == this || !child->IsAnimationPlayable(); });
    return children;
}

bool MenuWindowPMGUI::AreChildrenOnTheirWay() const {
    return std::ranges::any_of(MovingChildren(), [](const auto& child) { return child->IsOnItsWay(); });
}

void MenuWindowPMGUI::Open() {
    if (!IsAnimationPlayable() && MovingChildren().empty()) return OpenImmediate();
    InterruptRun();
    // Opening doesn't place the window itself. Without a move of its own it would stay off the
    // screen while its children play, so it is centred now.
    if (!IsAnimationMovementDefined()) TakeScreen();
    Begin(MenuState::Opening, Opening());
}

void MenuWindowPMGUI::Close() {
    if (!IsAnimationPlayable() && MovingChildren().empty()) return CloseImmediate();
    InterruptRun();
    Begin(MenuState::Closing, Closing());
}

void MenuWindowPMGUI::OpenImmediate() {
    InterruptRun();
    // Both states are passed through, so that listeners get MenuOpen and MenuOpened just as after
    // an animated run.
    SetState(MenuState::Opening);
    SetState(MenuState::Open);
    for (const Handle<MenuElementPMGUI>& child : MovingChildren()) child->velkanAnimation->SetLastFrame();
    ShowPlace();
}

void MenuWindowPMGUI::CloseImmediate() {
    InterruptRun();
    SetState(MenuState::Closing);
    SetState(MenuState::Closed);
    ShowPlace();
}

void MenuWindowPMGUI::Begin(MenuState next, Routine run) {
    isAnimating = true;
    Handle<DragObserverPMGUI> touches = DragObserverPMGUI::Instance();
    if (isLockingMenu && touches) touches->BlockTouches(this);
    // The state has to be set before the routine starts, since EndRun reads it to choose between
    // Open and Closed.
    SetState(next);
    running = Start(std::move(run));
}

Routine MenuWindowPMGUI::Opening() {
    if (IsAnimationPlayable()) velkanAnimation->Play();
    if (!MovesTogether()) {
        // The children are set back to their beginning, so that they wait there while the window
        // arrives.
        for (const Handle<MenuElementPMGUI>& child : MovingChildren()) child->velkanAnimation->Rewind();
        while (IsOnItsWay()) co_await NextFrame();
    }
    bool hasChildren = !MovingChildren().empty();
    for (const Handle<MenuElementPMGUI>& child : MovingChildren()) child->velkanAnimation->Play();
    while (AreChildrenOnTheirWay()) co_await NextFrame();
    // In the sequential modes the window arrived before its children began. In the simultaneous
    // ones it may be slower than they are, so the loop below waits for it.
    if (hasChildren) LogInfo(Format("ANIMATING CHILDREN DONE {0}", IsOnItsWay()));
    while (IsOnItsWay()) co_await NextFrame();
    EndRun();
}

Routine MenuWindowPMGUI::Closing() {
    bool takesChildrenAlong = animationMode == MenuAnimationMode::ChildrenSequential ||
                              animationMode == MenuAnimationMode::ChildrenSimultaneous;
    if (takesChildrenAlong) {
        // In ChildrenSequential the window stays until its children have left. In
        // ChildrenSimultaneous the loop below ends at once, and the last wait covers both.
        for (const Handle<MenuElementPMGUI>& child : MovingChildren()) child->velkanAnimation->PlayReverse();
        while (!MovesTogether() && AreChildrenOnTheirWay()) co_await NextFrame();
    }
    if (IsAnimationPlayable()) velkanAnimation->PlayReverse();
    while (IsOnItsWay() || (takesChildrenAlong && AreChildrenOnTheirWay())) co_await NextFrame();
    EndRun();
    // A window without a move of its own is still on the screen here; this sends it to its waiting
    // place.
    ShowPlace();
}

void MenuWindowPMGUI::EndRun() {
    // Cleared before SetState raises an event: a listener that calls Open or Close from there
    // would otherwise interrupt, and so end, the same run twice.
    isAnimating = false;
    if (Handle<DragObserverPMGUI> touches = DragObserverPMGUI::Instance()) touches->UnblockTouches(this);
    SetState(state == MenuState::Opening ? MenuState::Open : MenuState::Closed);
}

// Ends a run early but with the same result for listeners: MenuOpened or MenuClosed is still
// raised. The window stays where its animation stopped, so the caller has to place it or start a
// new run.
void MenuWindowPMGUI::InterruptRun() {
    if (!isAnimating) return;
    running.Stop();
    // A run may consist of the children's animations alone, so the window need not have one.
    if (velkanAnimation) velkanAnimation->Stop();
    for (const Handle<MenuElementPMGUI>& child : MovingChildren()) child->velkanAnimation->Stop();
    EndRun();
}

// Only an open window is reached by keys. The last one to open lies in front.
void MenuWindowPMGUI::SetState(MenuState next) {
    // Stored before the events, so that a listener that asks for CurrentMenuState gets the new
    // state.
    state = next;
    Get<CanvasGroup>()->SetInteractable(state == MenuState::Open);
    MenuManagerPMGUI& manager = MenuManagerPMGUI::Instance();
    switch (state) {
    case MenuState::Opening:
        // With 5 children below the parent the index becomes 4, the last one.
        if (Handle<SceneObject> parent = Object().Parent())
            Object().SetIndex(int(parent->Children().size()) - 1);
        return manager.MenuOpen.Raise(*this);
    case MenuState::Open: return manager.MenuOpened.Raise(*this);
    case MenuState::Closing: return manager.MenuClose.Raise(*this);
    case MenuState::Closed: return manager.MenuClosed.Raise(*this);
    }
}

void MenuWindowPMGUI::TakeScreen() {
    if (auto* rect = As<RectTransform>(&Transform())) rect->SetSize(PlacementManagerPMGUI::ScreenWorldSize());
    Transform().SetPosition(PlacementManagerPMGUI::TransformPoint({0, 0, guiZPosition}));
    // Comes last, so that the animation takes its start values from the new size and position.
    if (IsAnimationPlayable()) velkanAnimation->InitStartValues();
}

void MenuWindowPMGUI::ShowPlace() {
    // A window on its way counts as being where it is going: Opening as open, Closing as closed.
    bool isOpen = state == MenuState::Open || state == MenuState::Opening;
    if (IsAnimationMovementDefined())
        return isOpen ? velkanAnimation->SetLastFrame() : velkanAnimation->Rewind();
    isOpen ? TakeScreen() : ResetPlacementDisabled();
}

void MenuWindowPMGUI::ResetPlacementDisabled() {
    auto* rect = As<RectTransform>(&Transform());
    engine::Transform& place = Transform();
    const auto& [edge, margin, isLocal] = defaultPlacementData;
    // The same choice of local or screen coordinates has to hold for the position read here and
    // the one written below. Without a RectTransform there are no bounds, so a box without size at
    // the window's position is used.
    Vector3 waiting = PlacementManagerPMGUI::GetScreenEdgePosition(
        edge, place, isLocal ? place.LocalPosition() : place.Position(),
        rect ? rect->Bounds() : Box{place.Position(), {}}, margin, isLocal, false);
    if (isLocal)
        place.SetLocalPosition(waiting);
    else
        place.SetPosition(waiting);
}

void MenuWindowPMGUI::FollowScreen() {
    InterruptRun();
    // Even a closed window is centred for a moment, so that its animation starts from values that
    // fit the new screen; ShowPlace then sends it back.
    TakeScreen();
    ShowPlace();
}

} // namespace PM
