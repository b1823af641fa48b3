#pragma once

#include "engine/reflect/Generic.h"
#include "framework/core/services/IWindow.h"
#include "framework/core/utilities/Callbacks.h"

namespace Nembrio::UI {

// Who asks: anybody, the history, or the lock of the modal windows.
enum class CallType { Manual = 0, History = 1 };
enum class EnableCallType { Manual = 0, UiLock = 1, History = 2 };

// One request to show or hide an element, shared by Ref. It ends exactly once, with success or failure, and
// whatever it locked on its way is given back by callbacks of that end.
class ShowHideCallArgs {
public:
    using Callback = engine::Delegate<void()>;

    bool OverrideCall = true; // may turn a running transition of the element round
    bool CausedCallOverride = false;
    bool SkipTransition = false;
    bool SkipQueue = false;
    CallType callType = CallType::Manual;
    engine::Handle<IWindow> CallSourceWindow; // on whose account it is made

    void WhenSucceeded(Callback callback) { successCallbacks.Add(std::move(callback)); }
    void WhenFailed(Callback callback) { failCallbacks.Add(std::move(callback)); }
    void WhenEnded(Callback callback); // either way; at once when it has ended

    bool HasEnded() const { return outcome != Outcome::Open; }
    bool IsTerminated() const { return outcome == Outcome::Failed; }
    void Terminate(); // ends it as failed, unless it has ended

private:
    friend class Hierarchy;
    friend class UIElement;
    enum class Outcome { Open, Succeeded, Failed };

    void Succeed(); // its callbacks wait for RunCallbacks
    void RunCallbacks();

    Outcome outcome = Outcome::Open;
    Callbacks<> successCallbacks;
    Callbacks<> failCallbacks;
    Callback interrupt;     // stops what the element has begun for it
    bool isWaiting = false; // counts among the element's waiting requests
    bool holdsFocusTransition = false;
    bool holdsHistoryTransition = false;
};

// A request to show.
class ShowCallArgs : public ShowHideCallArgs {
public:
    bool ClearHistoryWhenShown = false;
};

// A request to hide.
class HideCallArgs : public ShowHideCallArgs {
public:
    bool unfocusAtStart = false;
    bool IsDrop = false;                // the queue stands still for it, so it must not wait there
    bool TriggerHierarchyEvents = true; // the window below it in the history comes back
};

struct EnableCallArgs {
    EnableCallType CallType = EnableCallType::Manual;
    bool OverrideHierarchyLock = false; // also while a modal window is up
};

struct DisableCallArgs {
    EnableCallType CallType = EnableCallType::Manual;
};

} // namespace Nembrio::UI
