#pragma once

#include "engine/ui/UiComponent.h"
#include "framework/ui/windows/CallArgs.h"

namespace Nembrio::Effects {
class EffectGroup;
}

namespace Nembrio::UI {

class Hierarchy;

// Base of all that is shown and hidden with a transition, which the effects below it play. Its object is
// active from the start of a show to the end of a hide.
//
// IsEnabled here means "takes input", and its hooks are OnElementEnabled and OnElementDisabled: OnEnabled and
// OnDisabled stay those of every component. A class that overrides one form of Show, Hide, Enable or Disable
// keeps the others with `using`.
class UIElement : public engine::UiComponent, public virtual IUIElement {
    DESCRIBED(UIElement)

public:
    bool visibleOnActivation = false; // is there as soon as it is initialised
    float showTransitionTime = 0.25f; // seconds
    float hideTransitionTime = 0.25f;
    bool equalTransitionTime = true; // the hide takes as long as the show

    bool IsInitialized() const { return isInitialized; }
    bool IsEnabled() const final { return takesInput; }
    bool IsShowing() const final { return visibility == Visibility::Showing; }
    bool IsVisible() const final { return visibility == Visibility::Visible; }
    bool IsHiding() const final { return visibility == Visibility::Hiding; }
    bool IsHidden() const final { return visibility == Visibility::Hidden; }
    bool IsRegisteredInShowQueue() const final { return waitingShows > 0; }
    bool IsRegisteredInHideQueue() const final { return waitingHides > 0; }
    int HierarchyPower() const override { return 0; }
    float ShowTransitionTime() const;
    float HideTransitionTime() const;
    Effects::EffectGroup& EffectGroup() const;                              // once it is initialised
    engine::Handle<Hierarchy> ParentHierarchy() const { return hierarchy; } // while it is registered

    void Show() final;
    void Show(Callback successCallback, Callback failCallback) final;
    void ShowWithoutTransition() final;
    void ShowWithoutTransition(Callback successCallback, Callback failCallback) final;
    void Hide() final;
    void Hide(Callback successCallback, Callback failCallback) final;
    void HideWithoutTransition() final;
    void HideWithoutTransition(Callback successCallback, Callback failCallback) final;
    void Enable() final;
    void Disable() final;

    // All requests pass through these.
    virtual void Show(const engine::Ref<ShowCallArgs>& args);
    virtual void Hide(const engine::Ref<HideCallArgs>& args);
    virtual void Enable(EnableCallArgs args);
    virtual void Disable(DisableCallArgs args);

    // The UI service does these for windows. Only an initialised element can be shown.
    void TryInitialize();
    void TryDeinitialize();
    virtual void BindToHierarchy(engine::Handle<Hierarchy> parent, int layer, bool resetWindowPosition);

protected:
    // Overrides of the six hooks call the base, which raises the event of that name.
    virtual void Initialize() {}
    virtual void Deinitialize() {}
    virtual void OnWillShow();
    virtual void OnShown();
    virtual void OnWillHide();
    virtual void OnHidden();
    virtual void OnElementEnabled();
    virtual void OnElementDisabled();

    // The steps of a request, for the kinds of windows. Handlers may end it at any step.
    virtual void InitializeInternal();
    virtual void RunExecuteShow(const engine::Ref<ShowCallArgs>& args);
    void ExecuteShow(const engine::Ref<ShowCallArgs>& args);
    virtual void PrepareShow(const engine::Ref<ShowCallArgs>&) {} // it has begun; OnWillShow comes next
    virtual void ShowSuccessful(const engine::Ref<ShowCallArgs>& args);
    virtual void ExecuteHide(const engine::Ref<HideCallArgs>& args);
    virtual void HideSuccessful(const engine::Ref<HideCallArgs>& args);
    virtual void AfterHide() {} // all others have heard of its end
    virtual void LogElementEvent(const std::string& message) const;

    bool IsShownOrOnItsWay() const { return runningShow || IsVisible(); }
    // From OnWillShow to OnShown, and from OnWillHide to OnHidden.
    const engine::Ref<ShowCallArgs>& RunningShow() const { return runningShow; }
    const engine::Ref<HideCallArgs>& RunningHide() const { return runningHide; }

private:
    friend class Hierarchy;
    friend class UIHideElementTask;
    friend class UIShowElementTask;
    enum class Visibility { Hidden, Showing, Visible, Hiding, Between };

    void Wait(const engine::Ref<ShowHideCallArgs>& args, int UIElement::*waiting);
    void StopWaiting(ShowHideCallArgs& args, int UIElement::*waiting);
    bool MayOverride(const ShowHideCallArgs& args) const;
    bool GoesOn(ShowHideCallArgs& args) const; // after a step in which handlers ran
    void InvokeShow(const engine::Ref<ShowCallArgs>& args);
    void InvokeHide(const engine::Ref<HideCallArgs>& args);
    void CompleteShow(const engine::Ref<ShowCallArgs>& args);
    void CompleteHide(const engine::Ref<HideCallArgs>& args);
    void ShowFailed(const engine::Ref<ShowCallArgs>& args);
    void HideFailed(const engine::Ref<HideCallArgs>& args);

    engine::Handle<Hierarchy> hierarchy;
    engine::Ref<Effects::EffectGroup> effectGroup;
    engine::Ref<ShowCallArgs> runningShow;
    engine::Ref<HideCallArgs> runningHide;
    Visibility visibility = Visibility::Hidden;
    int waitingShows = 0;
    int waitingHides = 0;
    bool takesInput = false;
    bool takesRequests = false;
    bool isInitialized = false;
};

} // namespace Nembrio::UI
