/*
 * Carries a window through showing, hiding, enabling and dropping, and tells the hierarchy it
 * belongs to about these steps. A pool origin is not shown itself: Show goes to a copy from the
 * pool and Hide to the copy taken last. A copy goes back to its pool once it is hidden and no show
 * is waiting for it. A window may be bound to no hierarchy, so the steps that need one check for
 * it first.
 */
#include "framework/ui/windows/Window.h"

#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/canvases/SafeAreaStretch.h"
#include "framework/ui/windows/Hierarchy.h"
#include "framework/ui/windows/IWindowsPools.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(Window) {
    c.Base<UIElement>();
    c.FIELD(alternativeCanvas).FIELD(groupIdentifier).FIELD(key).FIELD(useWindowPool);
}

void Window::SetKey(const std::string& newKey) {
    // Without a hierarchy there is nothing to check the key against, so it is taken as it comes.
    if (ParentHierarchy() && !ParentHierarchy()->IsValidWindowKey(newKey)) return;
    SetKeyInternal(newKey);
    LogElementEvent("New key set");
}

void Window::SetKeyInternal(const std::string& newKey) {
    // The new key is in place before the hierarchy and the listeners hear of the change, so both
    // already read it from Key(). The old one is kept only for the event.
    std::string oldKey = std::exchange(key, newKey);
    if (ParentHierarchy()) ParentHierarchy()->WindowWasRelabelled(*this);
    KeyChanged.Raise(oldKey, key);
}

void Window::SetSourceScene(std::string sceneName) {
    sourceScene = std::move(sceneName);
    if (ParentHierarchy()) ParentHierarchy()->WindowWasRelabelled(*this);
}

void Window::BindToHierarchy(Handle<Hierarchy> parent, int layer, bool resetWindowPosition) {
    UIElement::BindToHierarchy(parent, layer, resetWindowPosition);
    SetSourceScene(isInstance ? "" : Scene().Name());
    parent->AssignWindow(*this);
    // A local position is relative to the parent, so it is reset after AssignWindow has had its
    // chance to place the window.
    if (resetWindowPosition) Transform().SetLocalPosition({});
    SafeAreaStretch::ApplyAll(*this);
    // An origin without a pool gets one here, and the pool's constructor moves it below its own
    // holder. That has to come after the placing above, or the origin would be taken out of the
    // holder again.
    if (IsPoolOrigin()) Core::UI()->WindowsPools().GetOrCreateWindowPool(this);
}

void Window::InitializeInternal() {
    UIElement::InitializeInternal();
    canvasGroup = Object().GetOrAdd<engine::CanvasGroup>();
    // A window starts without input; OnElementEnabled is what turns it on.
    SetInteractable(false);
}

void Window::Show(const Ref<ShowCallArgs>& args) {
    // The copy is no origin, so this call goes one level deep and then takes the normal path
    // below.
    if (IsPoolOrigin()) return NewInstance()->Show(args);
    // The copy left the pool before its show began, so a show that fails has to give it back, or
    // it would stay in use while hidden.
    if (isInstance) args->WhenFailed({this, &Window::ReturnToPoolIfIdle});
    UIElement::Show(args);
}

void Window::Hide(const Ref<HideCallArgs>& args) {
    if (!IsPoolOrigin()) return UIElement::Hide(args);
    // Copies are listed in the order they were taken. With Shop1 and Shop2 in use, hiding the
    // origin Shop hides Shop2.
    Handle<Window> instance = LastInstance();
    if (!instance) {
        throw std::invalid_argument(
            "Methods of a window using pooling cannot be used while there are no active instances.");
    }
    instance->Hide(args);
}

void Window::HideSuccessful(const Ref<HideCallArgs>& args) {
    UIElement::HideSuccessful(args);
    // Callbacks in the base call may have destroyed, unbound or reshown the window, so its parent
    // and state are read only after it.
    Handle<Hierarchy> parent = ParentHierarchy();
    if (!parent || IsDestroyed()) return;
    if (IsHidden()) return parent->WindowWasHidden(*this);
    parent->Hierarchy::WindowWasHidden(*this); // a callback has shown it again, so it keeps its place
}

void Window::AfterHide() {
    ReturnToPoolIfIdle();
}

void Window::Enable(EnableCallArgs args) {
    LogElementEvent("Internal Enable call");
    // While a modal window holds the lock, the request is logged and dropped, not kept for later.
    // OverrideHierarchyLock gets past the lock.
    if (ParentHierarchy() && ParentHierarchy()->IsLockedByModal() && !args.OverrideHierarchyLock) {
        return LogElementEvent("Enable could not be executed because of current hierarchy state.");
    }
    UIElement::Enable(args);
}

void Window::Drop(Callback callback) {
    LogElementEvent("Drop requested.");
    if (ParentHierarchy()) return ParentHierarchy()->DropWindow(this, callback);
    // With no hierarchy to drop it from, the caller still gets its callback, at once.
    if (callback) callback();
}

Handle<Window> Window::NewInstance() {
    if (!IsPoolOrigin()) return this;
    Handle<Window> instance = As<Window>(Core::UI()->WindowsPools().GetPooledWindowInstance(this));
    if (!instance)
        throw std::invalid_argument("Could not create instance of origin window with key: " + key + ".");
    return instance;
}

Handle<Window> Window::LastInstance() {
    if (!IsPoolOrigin()) return this;
    Ref<IWindowPool> pool = Core::UI()->WindowsPools().GetWindowPool(this);
    // GetWindowPool does not create a pool, so null here means the same to the caller as a pool
    // with no copy in use.
    if (!pool) return nullptr;
    std::vector<Handle<IWindow>> inUse = pool->InstancesInUse();
    return inUse.empty() ? nullptr : As<Window>(inUse.back());
}

void Window::ReturnToPoolIfIdle() {
    // A copy with a show still in the queue must stay out of the pool, or that show would run on a
    // window already given back.
    if (!isInstance || !IsInitialized() || !IsHidden() || IsRegisteredInShowQueue()) return;
    if (!ParentHierarchy() || !ParentHierarchy()->GetWindow(key)) return; // it is being removed
    Core::UI()->WindowsPools().ReleasePooledWindow(this);
}

void Window::OnWillShow() {
    // Held from the start, so the later steps use the same args even if the base call changes what
    // RunningShow answers.
    Ref<ShowCallArgs> args = RunningShow();
    // OnPatched is called only between here and OnWillHide, which ends the subscription.
    patches = Core::Config()->Patched.Add({this, &Window::OnPatched});
    if (ParentHierarchy()) ParentHierarchy()->UpdateRenderQueue(*this);
    UIElement::OnWillShow();
    if (ParentHierarchy()) ParentHierarchy()->NotifyWindowWillShow(*this, args);
    LogElementEvent("Will show");
}

void Window::OnShown() {
    Ref<ShowCallArgs> args = RunningShow();
    UIElement::OnShown();
    if (Handle<Hierarchy> parent = ParentHierarchy()) {
        parent->WindowWasShown(*this);
        if (args) parent->ShowOrHideEnded(*args);
    }
    LogElementEvent("Shown");
}

void Window::OnWillHide() {
    Ref<HideCallArgs> args = RunningHide();
    patches.End();
    UIElement::OnWillHide();
    if (ParentHierarchy()) ParentHierarchy()->NotifyWindowWillHide(*this, args);
    LogElementEvent("Will hide");
}

void Window::OnHidden() {
    UIElement::OnHidden();
    LogElementEvent("Hidden");
}

void Window::OnElementEnabled() {
    // Input is switched before the hierarchy and the base class are told, so their handlers
    // already meet the window in its new state.
    SetInteractable(true);
    if (ParentHierarchy()) ParentHierarchy()->WindowWasEnabled(*this);
    UIElement::OnElementEnabled();
    LogElementEvent("Enabled");
}

void Window::OnElementDisabled() {
    SetInteractable(false);
    if (ParentHierarchy()) ParentHierarchy()->WindowWasDisabled(*this);
    UIElement::OnElementDisabled();
    LogElementEvent("Disabled");
}

void Window::SetInteractable(bool on) {
    // The group does not exist until InitializeInternal has run; a call before that does nothing.
    if (!canvasGroup) return;
    canvasGroup->SetInteractable(on);
    canvasGroup->SetBlocksRaycasts(on);
}

void Window::LogElementEvent(const std::string& message) const {
    Log::InfoFormat("[ui] Window '{0}' -- '{1}'.", key, message);
}

} // namespace Nembrio::UI
