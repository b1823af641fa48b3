#pragma once

#include "engine/base/Event.h"

#include <string>

namespace engine {
class Canvas;
}

// Interfaces extend IUIElement and IWindow with `virtual`. A DESCRIBE names no virtual base, so scene objects
// are searched for UIElement and Window, not for these two.
namespace Nembrio::UI {

// Something on the screen that is shown and hidden, and takes input while it is fully there.
class IUIElement {
public:
    using Callback = engine::Delegate<void()>;

    virtual ~IUIElement() = default;

    engine::Event<> Initialized;
    engine::Event<> Deinitialized;
    engine::Event<> WillShow;
    engine::Event<> Shown;
    engine::Event<> WillHide;
    engine::Event<> Hidden;
    engine::Event<> Enabled;
    engine::Event<> Disabled;

    virtual bool IsEnabled() const = 0; // takes input
    bool IsDisabled() const { return !IsEnabled(); }
    virtual bool IsShowing() const = 0;
    virtual bool IsVisible() const = 0;
    virtual bool IsHiding() const = 0;
    virtual bool IsHidden() const = 0;
    bool IsInTransition() const { return IsShowing() || IsHiding(); }
    virtual bool IsRegisteredInShowQueue() const = 0;
    virtual bool IsRegisteredInHideQueue() const = 0;
    virtual int HierarchyPower() const = 0; // the stronger one lies higher in focus and history

    // These wait until the transitions of other windows have ended. Exactly one of the callbacks is called.
    virtual void Show() = 0;
    virtual void Show(Callback successCallback, Callback failCallback) = 0;
    virtual void Hide() = 0;
    virtual void Hide(Callback successCallback, Callback failCallback) = 0;
    // These don't wait.
    virtual void ShowWithoutTransition() = 0;
    virtual void ShowWithoutTransition(Callback successCallback, Callback failCallback) = 0;
    virtual void HideWithoutTransition() = 0;
    virtual void HideWithoutTransition(Callback successCallback, Callback failCallback) = 0;

    virtual void Enable() = 0;
    virtual void Disable() = 0;
};

// A window as others see it.
class IWindow : public virtual IUIElement {
public:
    engine::Event<const std::string&, const std::string&> KeyChanged; // the old key, the new one

    virtual const std::string& Key() const = 0;
    virtual const std::string& SourceScene() const = 0; // it leaves with this scene; empty: with none
    virtual const std::string& Group() const = 0;
    virtual int RenderLayer() const = 0;  // higher ones lie in front
    virtual int RenderOffset() const = 0; // within one layer
    virtual engine::Handle<engine::Canvas> Canvas() const = 0;

    // Hides it ahead of all that waits and takes it out of focus and history.
    virtual void Drop(Callback callback = nullptr) = 0;
};

// A window that can have the focus. The back key goes to the one that has it.
class IFocusable : public virtual IWindow {
public:
    engine::Event<> Focused;
    engine::Event<> Unfocused;

    virtual bool IsFocused() const = 0;
    // Only change its own flag; the hierarchy calls them.
    virtual void Focus() = 0;
    virtual void Unfocus() = 0;
};

// A window that takes part in the history: it makes way for the next one and comes back after it.
class IHistoryTrigger : public virtual IWindow {
public:
    virtual void ReactOnShowCall(engine::Handle<IHistoryTrigger> newTopWindow,
                                 Callback continueTransitionCallback, Callback failAction) = 0;
    virtual void ReactOnHideCall(engine::Handle<IHistoryTrigger> prevTopWindow) = 0;
    virtual bool SupportsSimultaneousTransition() const = 0;
    virtual bool HidesWhenNextWindowShows() const = 0;
};

// For a window that handles the back key itself while it has the focus.
class IBackRequestHandler {
public:
    virtual ~IBackRequestHandler() = default;
    virtual void ProcessBackRequest() = 0;
};

} // namespace Nembrio::UI
