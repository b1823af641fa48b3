#pragma once

#include "framework/core/services/IUIService.h"
#include "framework/core/worker/Worker.h"
#include "framework/ui/windows/FocusableWindow.h"
#include "framework/ui/windows/UITask.h"
#include "framework/ui/windows/WindowTable.h"

namespace Nembrio::UI {

// Keeps order among the registered windows: whose turn it is, who lies in front, who has the focus, who comes
// back, and whether a modal window locks the rest. Derived classes put the windows on canvases; the UI
// service makes them as `Make<T>(events, root object, camera, Ref<UIConfigNode>)`.
class Hierarchy : public engine::Described {
    DESCRIBED(Hierarchy)

public:
    using Callback = engine::Delegate<void()>;

    bool IsShrankToSafeArea() const { return isShrankToSafeArea; }
    bool IsLockedByModal() const { return !lockingWindows.empty(); }
    bool IsHistoryInTransition() const { return historyTransitions > 0; }
    bool IsFocusInTransition() const { return focusTransitions > 0; }

    // The key table.
    const WindowTable& Windows() const { return windows; }
    engine::Handle<Window> GetWindow(std::string_view key) const;
    bool IsValidWindowKey(const std::string& key) const; // logs why not
    void AddWindow(Window& window);
    void WindowWasRelabelled(Window& window) { windows.Update(window); } // its key or source scene changed
    void RemoveWindow(std::string key); // ends its requests and gives back all that it holds
    void Validate();                    // each frame: removes windows that others have destroyed

    // The queue of shows and hides.
    int CountTasksForElement(const UIElement& element) const; // the running one is not among them
    void CreateShowRequest(UIElement& element, const engine::Ref<ShowCallArgs>& args);
    void CreateHideRequest(UIElement& element, const engine::Ref<HideCallArgs>& args);
    void CancelShowRequest(const UIElement& element);
    void CancelHideRequest(const UIElement& element);
    void LockQueueDuring(ShowHideCallArgs& args);
    // So that it ends when the element is removed.
    void TrackRequest(UIElement& element, const engine::Ref<ShowHideCallArgs>& args);

    // The render queue, from the back to the front. A destroyed window stays in it until the next Validate.
    const std::vector<engine::Handle<Window>>& VisibleWindows() const { return visibleWindows; }
    void UpdateRenderQueue(Window& window);
    virtual void AssignWindow(Window& newWindow) = 0;

    // The focus queue.
    engine::Handle<FocusableWindow> CurrentFocusedWindow() const;
    bool IsInFocusQueue(FocusableWindow& window) const;
    void Focus(FocusableWindow& window);
    void Unfocus(FocusableWindow& window);
    engine::Handle<IWindow> HideCurrentFocusedWindow(); // answers who gets the focus next

    // The modal lock; each window holds it at most once.
    void Lock(Window& modal);
    void Unlock(const engine::Handle<Window>& modal);

    // The history.
    engine::Handle<IHistoryTrigger> TopHistoryWindow() const;
    const std::vector<engine::Handle<IHistoryTrigger>>& WindowsHistory() const { return history; }
    int GetHistoryPosition(engine::Handle<IHistoryTrigger> window) const; // from the top; -1: not in it
    int AddWindowToHistory(engine::Handle<IHistoryTrigger> window); // answers the place of the one below
    void RemoveWindowFromHistory(engine::Handle<IHistoryTrigger> window);
    void RebuildWindowHistory(engine::Handle<IHistoryTrigger> window); // with only this one
    void RegisterHistoryTriggerShow(engine::Handle<IHistoryTrigger> window,
                                    const engine::Ref<ShowCallArgs>& args,
                                    Callback continueTransitionCallback, Callback failAction);
    void HistoryTriggerHide(engine::Handle<IHistoryTrigger> window, const engine::Ref<HideCallArgs>& args);
    // A transition lasts at least as long as this show.
    void ShowTransitionStarted(engine::Handle<IHistoryTrigger> from, engine::Handle<IHistoryTrigger> window,
                               const engine::Ref<ShowCallArgs>& args);
    void ShowTransitionFinished(engine::Handle<IHistoryTrigger> window, ShowCallArgs& args);

    void DropWindow(engine::Handle<Window> window, Callback callback = nullptr);
    void DropWindowsFromGroup(const std::string& groupKey);

    // What windows report.
    void NotifyWindowWillShow(Window& window, const engine::Ref<ShowHideCallArgs>& args);
    void NotifyWindowWillHide(Window& window, const engine::Ref<ShowHideCallArgs>& args);
    void ShowOrHideEnded(ShowHideCallArgs& args);
    void WindowWasShown(Window& window) { events.WindowShown.Raise(&window); }
    virtual void WindowWasHidden(Window& window) { events.WindowHidden.Raise(&window); }
    void WindowWasEnabled(Window& window) { events.WindowEnabled.Raise(&window); }
    void WindowWasDisabled(Window& window) { events.WindowDisabled.Raise(&window); }

protected:
    explicit Hierarchy(WindowEvents& events); // they outlive it

    virtual void SortWindow(Window& window, int index) = 0; // its place in the render queue
    // The window may be destroyed; its handle still compares.
    virtual void RemoveWindowInternal(engine::Handle<Window>) {}
    void RemoveVisibleWindow(const engine::Handle<Window>& window);

    bool isShrankToSafeArea = false;

private:
    struct Request {
        engine::Handle<UIElement> element;
        engine::Ref<ShowHideCallArgs> args;
    };

    void Enqueue(const engine::Ref<UITask>& task);
    void EndRequests(const engine::Handle<Window>& window);
    void TakeOutOfQueues(const engine::Handle<Window>& window);
    void FinishDrop(const engine::Handle<Window>& window);
    void OnSceneUnloaded(engine::Handle<engine::Scene> scene);

    void FocusWindow(engine::Handle<FocusableWindow> window);
    void UnfocusWindow(engine::Handle<FocusableWindow> window);
    void FocusTopWindow();
    void StartFocusTransition(Window& window, const engine::Ref<ShowHideCallArgs>& args);
    void StartHistoryTransition(engine::Handle<IHistoryTrigger> from, engine::Handle<IHistoryTrigger> to);
    void EndHistoryTransition(engine::Handle<IHistoryTrigger> from, engine::Handle<IHistoryTrigger> to);

    WindowEvents& events;
    WindowTable windows;
    engine::Ref<Worker::Worker<UITask>> commandWorker;
    std::vector<Request> openRequests;
    std::vector<engine::Handle<Window>> visibleWindows;
    std::vector<engine::Handle<FocusableWindow>> focusStack; // the focused one last
    std::vector<engine::Handle<IHistoryTrigger>> history;    // the top one last
    std::vector<engine::Handle<Window>> lockingWindows;
    int focusTransitions = 0;
    int historyTransitions = 0;
};

} // namespace Nembrio::UI
