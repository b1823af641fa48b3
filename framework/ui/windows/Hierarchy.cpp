/*
 * Keeps the windows by key and orders them for drawing, focus, modal locking and history. Shows
 * and hides become tasks of one worker, which is locked while a window is removed or dropped.
 * Requests carry the bookkeeping: locks and transition counts taken for them are given back by
 * callbacks of their end. The stacks have their top at the back and hold handles, which may
 * outlive their windows. Handlers can run in the middle of many methods here, so loops go over
 * copies and handles are tested again after such calls.
 */
#include "framework/ui/windows/Hierarchy.h"

#include "engine/base/Guarded.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/windows/ModalWindow.h"

#include <ranges>

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(Hierarchy) {
    c.Base<Described>();
}

namespace {

// Depth counts living windows only: with A, a gone window and B on top, depth 0 gives B and depth
// 1 gives A.
template <class T>
Handle<T> LivingFromTop(const std::vector<Handle<T>>& stack, int depth = 0) {
    for (const Handle<T>& window : stack | std::views::reverse) {
        if (window && depth-- == 0) return window;
    }
    return nullptr;
}

// Just above the topmost window that does not outrank this one; 0 when all do.
template <class T>
int PlaceByPower(const std::vector<Handle<T>>& stack, const T& window) {
    // With powers 1, 2, 3 on the stack, a window of power 2 gets place 2: above its equal, beneath
    // the 3. Handles of gone windows are passed over like stronger ones.
    int place = int(stack.size());
    while (place > 0 && (!stack[place - 1] || stack[place - 1]->HierarchyPower() > window.HierarchyPower())) {
        --place;
    }
    return place;
}

std::string KeyOf(const Handle<IHistoryTrigger>& window) {
    return window ? window->Key() : "";
}

// True means refused, so the caller can leave by itself should Throw return.
bool RefusesNone(bool exists) {
    if (!exists) Exceptions::Throw(std::invalid_argument("window"));
    return !exists;
}

} // namespace

Hierarchy::Hierarchy(WindowEvents& events) : events(events), commandWorker(Make<Worker::Worker<UITask>>()) {
    engine::scenes.unloaded.Add(this, &Hierarchy::OnSceneUnloaded);
}

// The key table.

Handle<Window> Hierarchy::GetWindow(std::string_view key) const {
    const WindowTable::Entry* entry = windows.Find(key);
    return entry ? entry->window : nullptr;
}

bool Hierarchy::IsValidWindowKey(const std::string& key) const {
    if (key.empty()) {
        Log::Error("[ui] A window key is null or empty.");
        return false;
    }
    if (windows.Find(key)) {
        Log::ErrorFormat("[ui] A window with key {0} is already registered in hierarchy.", key);
        return false;
    }
    return true;
}

void Hierarchy::AddWindow(Window& window) {
    windows.Add(window);
}

// The key comes by value because Validate passes the one inside the table entry that is removed
// here.
void Hierarchy::RemoveWindow(std::string key) {
    const WindowTable::Entry* entry = windows.Find(key);
    if (!entry) return;
    Handle<Window> window = entry->window;
    windows.Remove(window);

    commandWorker->Lock(); // nothing begins while the window is half gone
    EndRequests(window);
    TakeOutOfQueues(window);
    // Deinitialising can run handlers that destroy the window, hence the second test before its
    // back pointer is cleared.
    if (window) window->TryDeinitialize();
    if (window) window->hierarchy = nullptr;
    EndRequests(window); // those that handlers have made meanwhile
    RemoveWindowInternal(window);
    // Does nothing unless the window held the modal lock. It comes before the focus moves on,
    // while the queue is still locked.
    Unlock(window);
    FocusTopWindow();
    commandWorker->Unlock();
}

void Hierarchy::EndRequests(const Handle<Window>& window) {
    // Waiting tasks go first, so that ending the open requests can't leave an older task of this
    // window to start later.
    commandWorker->RemoveTask([&](const UITask& task) { return task.TargetElement() == window; });
    // Goes over a copy, since callbacks of Terminate may make new requests and so change
    // openRequests.
    for (const Request& request : std::vector(openRequests)) {
        if (request.element == window) request.args->Terminate();
    }
}

void Hierarchy::TakeOutOfQueues(const Handle<Window>& window) {
    // The flag is cleared directly, without Unfocus and its events, and the caller picks the next
    // window to focus.
    if (Handle<FocusableWindow> focusable = As<FocusableWindow>(window)) focusable->isFocused = false;
    std::erase(focusStack, window);
    std::erase(history, window);
    RemoveVisibleWindow(window);
}

void Hierarchy::Validate() {
    auto isGone = [](const WindowTable::Entry& entry) { return !entry.window; };
    // The search starts over after each removal, because RemoveWindow changes the table and runs
    // handlers that may change it further.
    while (true) {
        auto gone = std::ranges::find_if(windows.Entries(), isGone);
        if (gone == windows.Entries().end()) return;
        RemoveWindow(gone->key);
    }
}

void Hierarchy::OnSceneUnloaded(Handle<engine::Scene> scene) {
    Validate();
    // Unloading changes the table, so the loop needs a copy, and a window may be gone by the time
    // its entry is reached.
    for (const WindowTable::Entry& entry : std::vector(windows.Entries())) {
        if (!entry.window || entry.sourceScene != scene->Name()) continue;
        entry.window->SetSourceScene("");
        Core::UI()->UnloadAndUnregisterWindow(entry.window);
    }
}

// The queue of shows and hides.

int Hierarchy::CountTasksForElement(const UIElement& element) const {
    return int(std::ranges::count_if(commandWorker->Tasks(), [&](const Ref<Worker::Task>& task) {
        // The cast holds because the worker is made for UITask alone.
        return static_cast<const UITask&>(*task).TargetElement().Get() == &element;
    }));
}

void Hierarchy::CreateShowRequest(UIElement& element, const Ref<ShowCallArgs>& args) {
    Enqueue(Make<UIShowElementTask>(&element, args));
}

void Hierarchy::CreateHideRequest(UIElement& element, const Ref<HideCallArgs>& args) {
    Enqueue(Make<UIHideElementTask>(&element, args));
}

// Of A, B, A the worker would drop B along with the first A, so the first A leaves here.
void Hierarchy::Enqueue(const Ref<UITask>& task) {
    // The last task is spared, and RegisterTask decides about a new one that equals it. After A, B
    // a new A leaves B, A.
    const Worker::Task* last = commandWorker->Tasks().empty() ? nullptr : commandWorker->Tasks().back().Get();
    commandWorker->RemoveTask(
        [&](const UITask& other) { return &other != last && other.IsTheSameAs(*task); });
    // A refused task will not be run by the worker, so it is aborted here.
    if (!commandWorker->RegisterTask(task)) task->Abort();
}

void Hierarchy::CancelShowRequest(const UIElement& element) {
    commandWorker->RemoveTask([&](const UITask& task) {
        return task.TargetElement().Get() == &element && As<const UIShowElementTask>(&task);
    });
}

void Hierarchy::CancelHideRequest(const UIElement& element) {
    commandWorker->RemoveTask([&](const UITask& task) {
        return task.TargetElement().Get() == &element && As<const UIHideElementTask>(&task);
    });
}

void Hierarchy::LockQueueDuring(ShowHideCallArgs& args) {
    // The lock must come first: WhenEnded calls back at once for a request that has already ended,
    // and the unlock needs a lock to undo.
    commandWorker->Lock();
    args.WhenEnded({this, [this] { commandWorker->Unlock(); }});
}

void Hierarchy::TrackRequest(UIElement& element, const Ref<ShowHideCallArgs>& args) {
    // Ended requests are cleared out whenever a new one comes, which keeps the list short.
    // EndRequests relies on it to find what is still open for a window.
    std::erase_if(openRequests, [](const Request& request) { return request.args->HasEnded(); });
    openRequests.push_back({&element, args});
}

// The render queue.

void Hierarchy::UpdateRenderQueue(Window& window) {
    // Taken out first, so the window is neither listed twice nor compared with its own old place.
    RemoveVisibleWindow(&window);
    auto depthOf = [](const Window& drawn) { return std::pair(drawn.RenderLayer(), drawn.RenderOffset()); };
    // Stops at the first window strictly in front, so among equals the new one ends up foremost.
    // With (1, 0), (2, 0), (2, 1) drawn, a window at (2, 0) gets index 2.
    auto inFront = std::ranges::find_if(visibleWindows, [&](const Handle<Window>& other) {
        return other && depthOf(*other) > depthOf(window);
    });
    // Computed before the insert, which makes the iterator invalid.
    int index = int(inFront - visibleWindows.begin());
    visibleWindows.insert(inFront, &window);
    SortWindow(window, index);
}

void Hierarchy::RemoveVisibleWindow(const Handle<Window>& window) {
    std::erase(visibleWindows, window);
}

// The focus queue.

Handle<FocusableWindow> Hierarchy::CurrentFocusedWindow() const {
    return LivingFromTop(focusStack);
}

bool Hierarchy::IsInFocusQueue(FocusableWindow& window) const {
    return std::ranges::count(focusStack, Handle<FocusableWindow>(&window)) > 0;
}

void Hierarchy::Focus(FocusableWindow& window) {
    Handle<FocusableWindow> focusing = &window;
    // Read before the stack changes, or the window that loses the focus could no longer be told.
    Handle<FocusableWindow> previous = CurrentFocusedWindow();
    std::erase(focusStack, focusing);
    focusStack.insert(focusStack.begin() + PlaceByPower(focusStack, window), focusing);
    // A weaker window slides in beneath and takes nothing: with power 3 focused, a window of power
    // 2 only waits its turn.
    if (previous && window.HierarchyPower() >= previous->HierarchyPower()) UnfocusWindow(previous);
    // Asked anew, since handlers of the unfocus may have put another window on top.
    if (CurrentFocusedWindow() == focusing) FocusWindow(focusing);
}

void Hierarchy::Unfocus(FocusableWindow& window) {
    if (!IsInFocusQueue(window)) {
        return Log::WarningFormat(
            "[ui] Window {0} send a request to un-focus itself, but it is not present in the focus queue",
            window.Key());
    }
    Handle<FocusableWindow> leaving = &window;
    bool wasFocused = CurrentFocusedWindow() == leaving;
    std::erase(focusStack, leaving);
    // A window that was merely waiting in the queue leaves without events, as the focus does not
    // move.
    if (!wasFocused) return;
    UnfocusWindow(leaving);
    FocusTopWindow();
}

void Hierarchy::FocusTopWindow() {
    Handle<FocusableWindow> top = CurrentFocusedWindow();
    // The test keeps a window that already has the focus from getting the event a second time.
    if (top && !top->IsFocused()) FocusWindow(top);
}

void Hierarchy::FocusWindow(Handle<FocusableWindow> window) {
    Guarded("Focus", [&] { window->Focus(); });
    events.WindowFocused.Raise(window);
}

void Hierarchy::UnfocusWindow(Handle<FocusableWindow> window) {
    Guarded("Unfocus", [&] { window->Unfocus(); });
    events.WindowUnfocused.Raise(window);
}

Handle<IWindow> Hierarchy::HideCurrentFocusedWindow() {
    Handle<FocusableWindow> focused = CurrentFocusedWindow();
    if (!focused) return nullptr;
    // Worked out before Hide, which may change both stacks. The top of the history is followed by
    // the next living window there; otherwise, or if there is none, the second in the focus queue
    // counts. It is a forecast, as handlers may still decide differently.
    Handle<IWindow> next = focused == TopHistoryWindow() ? LivingFromTop(history, 1) : nullptr;
    if (!next) next = LivingFromTop(focusStack, 1);
    focused->Hide();
    return next;
}

void Hierarchy::NotifyWindowWillShow(Window& window, const Ref<ShowHideCallArgs>& args) {
    events.WindowWillShow.Raise(&window);
    StartFocusTransition(window, args);
}

void Hierarchy::NotifyWindowWillHide(Window& window, const Ref<ShowHideCallArgs>& args) {
    events.WindowWillHide.Raise(&window);
    StartFocusTransition(window, args);
}

void Hierarchy::StartFocusTransition(Window& window, const Ref<ShowHideCallArgs>& args) {
    // The flag on the request makes it count once, however often it is announced. It is set last
    // in the condition, so requests of windows that can't take the focus stay unmarked.
    if (!args || !As<IFocusable>(&window) || std::exchange(args->holdsFocusTransition, true)) return;
    Log::Info("[ui] Focus transition started.");
    ++focusTransitions;
    args->WhenEnded({this, [this, args] { ShowOrHideEnded(*args); }});
}

void Hierarchy::ShowOrHideEnded(ShowHideCallArgs& args) {
    // Only a request that was counted lowers the counter, and only once.
    if (!std::exchange(args.holdsFocusTransition, false)) return;
    Log::Info("[ui] Focus transition ended.");
    --focusTransitions;
}

// The modal lock.

void Hierarchy::Lock(Window& modal) {
    Handle<Window> locking = &modal;
    // Read before the window joins lockingWindows, since only the first lock disables the ordinary
    // windows.
    bool wasLocked = IsLockedByModal();
    if (std::ranges::count(lockingWindows, locking) == 0) lockingWindows.push_back(locking);
    if (wasLocked) {
        Handle<ModalWindow> top = As<ModalWindow>(CurrentFocusedWindow());
        // With a modal of power 3 on top, a new one of power 2 comes up beneath it and the upper
        // one stays enabled.
        bool isCovered =
            top && top->HierarchyPower() <= modal.HierarchyPower(); // a stronger one stays on top
        if (isCovered) top->Disable();
        return;
    }
    Log::Info("[ui] Locked.");
    for (const Handle<Window>& window : std::vector(visibleWindows)) {
        if (!window || !IsLockedByModal() || As<ModalWindow>(window)) continue; // handlers ran
        window->Disable(DisableCallArgs{EnableCallType::UiLock});
    }
}

void Hierarchy::Unlock(const Handle<Window>& modal) {
    // A window that holds no lock ends here, so RemoveWindow can call this for windows of any
    // kind.
    if (std::erase(lockingWindows, modal) == 0) return;
    // Ordinary windows come back only with the last lock; until then just the modal window now on
    // top is enabled below.
    if (lockingWindows.empty()) {
        Log::Info("[ui] Unlocked.");
        for (const Handle<Window>& window : std::vector(visibleWindows)) {
            if (window && !window->IsHidden())
                window->Enable(EnableCallArgs{.CallType = EnableCallType::UiLock});
        }
    }
    if (Handle<ModalWindow> uncovered = As<ModalWindow>(CurrentFocusedWindow())) uncovered->Enable();
}

// The history.

Handle<IHistoryTrigger> Hierarchy::TopHistoryWindow() const {
    return LivingFromTop(history);
}

// Counts from the top: 0 is the top and -1 means absent. Gone windows still count here, unlike in
// LivingFromTop.
int Hierarchy::GetHistoryPosition(Handle<IHistoryTrigger> window) const {
    auto found = std::find(history.rbegin(), history.rend(), window);
    return found == history.rend() ? -1 : int(found - history.rbegin());
}

// Returns the index of the entry right below the window, or 0 when it is alone, so the caller must
// check the size.
int Hierarchy::AddWindowToHistory(Handle<IHistoryTrigger> window) {
    Log::InfoFormat("[ui] Window {0} -- will be registered in history.", window->Key());
    std::erase_if(history, [&](const Handle<IHistoryTrigger>& entry) { return !entry || entry == window; });
    // The bottom entry keeps its place whatever the powers: with a single entry of power 2, a
    // window of power 1 goes to place 1, not 0.
    int place = history.empty() ? 0 : std::max(PlaceByPower(history, *window), 1);
    history.insert(history.begin() + place, window);
    return std::max(place - 1, 0);
}

void Hierarchy::RemoveWindowFromHistory(Handle<IHistoryTrigger> window) {
    std::erase(history, window);
}

void Hierarchy::RebuildWindowHistory(Handle<IHistoryTrigger> window) {
    // The other entries are forgotten, not hidden.
    history = {window};
}

void Hierarchy::RegisterHistoryTriggerShow(Handle<IHistoryTrigger> window, const Ref<ShowCallArgs>& args,
                                           Callback continueTransitionCallback, Callback failAction) {
    if (RefusesNone(bool(window))) return args->Terminate();
    // Already on top, so no other window has to react and no transition is counted.
    if (TopHistoryWindow() == window) return continueTransitionCallback();

    int below = AddWindowToHistory(window);
    // The history now holds at least the window itself, so a size of 1 means there is nothing
    // below it.
    Handle<IHistoryTrigger> from = history.size() > 1 ? history[below] : nullptr;
    ShowTransitionStarted(from, window, args);
    // Handlers of the transition's start may have destroyed the window or ended its request.
    if (!window) return args->Terminate();
    if (args->HasEnded()) return;
    if (!from) return continueTransitionCallback();
    // From here the window below decides when the show goes on, or fails, by calling one of the
    // two.
    from->ReactOnShowCall(window, continueTransitionCallback, failAction);
}

void Hierarchy::HistoryTriggerHide(Handle<IHistoryTrigger> window, const Ref<HideCallArgs>& args) {
    if (RefusesNone(bool(window))) return;
    // Without hierarchy events, as in a drop, a window may be missing from the history.
    if (args->TriggerHierarchyEvents && GetHistoryPosition(window) < 0) {
        std::string problem =
            history.empty()
                ? "History call trigger was called, but no window is present in history! (call from window: "
                : "History call trigger was called but the window is not present in history(";
        return Exceptions::Throw(std::logic_error(problem + window->Key() + ")"));
    }
    Log::InfoFormat("[ui] Window {0} will hide and unregister from history.", window->Key());
    bool wasTop = TopHistoryWindow() == window;
    // A covered window hidden by the history keeps its entry and can come back later; hidden by
    // hand, it loses it.
    bool isOnlyCovered = !wasTop && args->callType == CallType::History;
    if (!isOnlyCovered) RemoveWindowFromHistory(window);
    if (!wasTop) return;

    Handle<IHistoryTrigger> to = args->TriggerHierarchyEvents ? TopHistoryWindow() : nullptr;
    StartHistoryTransition(window, to);
    // The start event ran handlers, so both windows are tested again, and the one below must still
    // be on top to react.
    if (window && to && to == TopHistoryWindow())
        Guarded("ReactOnHideCall", [&] { to->ReactOnHideCall(window); });
    // Runs at once if the request has ended meanwhile, so the counter raised above is lowered in
    // either case.
    args->WhenEnded({this, [this, window, to] { EndHistoryTransition(window, to); }});
}

void Hierarchy::ShowTransitionStarted(Handle<IHistoryTrigger> from, Handle<IHistoryTrigger> window,
                                      const Ref<ShowCallArgs>& args) {
    if (args->HasEnded() || std::exchange(args->holdsHistoryTransition, true)) return;
    // Hooked before the start is announced: a handler may fail the request there, and a callback
    // added after that would not run.
    args->WhenFailed({this, [this, window, args] { ShowTransitionFinished(window, *args); }});
    StartHistoryTransition(from, window);
}

void Hierarchy::ShowTransitionFinished(Handle<IHistoryTrigger> window, ShowCallArgs& args) {
    // Failure and success may both lead here, and the flag lets the request end its transition
    // just once.
    if (!std::exchange(args.holdsHistoryTransition, false)) return;
    // Looked up afresh, since the history may have changed since the start; the source window
    // stands in when nothing lies below.
    Handle<IHistoryTrigger> from = LivingFromTop(history, 1);
    EndHistoryTransition(from ? from : As<IHistoryTrigger>(args.CallSourceWindow), window);
}

void Hierarchy::StartHistoryTransition(Handle<IHistoryTrigger> from, Handle<IHistoryTrigger> to) {
    // Overlapping transitions are announced as one: the first start raises the event, and so does
    // the end that brings the counter back to 0. The windows named at the end can therefore differ
    // from those at the start.
    if (historyTransitions++ > 0) return;
    Log::InfoFormat("[ui] History transition started from '{0}' to '{1}'.", KeyOf(from), KeyOf(to));
    events.HistoryTransitionWillStart.Raise(from, to);
}

void Hierarchy::EndHistoryTransition(Handle<IHistoryTrigger> from, Handle<IHistoryTrigger> to) {
    if (--historyTransitions > 0) return;
    Log::InfoFormat("[ui] History transition ended from '{0}' to '{1}'.", KeyOf(from), KeyOf(to));
    events.HistoryTransitionEnded.Raise(from, to);
}

// Dropping.

void Hierarchy::DropWindow(Handle<Window> window, Callback callback) {
    if (RefusesNone(bool(window))) return;
    commandWorker->Lock();
    Ref<HideCallArgs> args = Make<HideCallArgs>();
    // The queue is locked for this very hide, so waiting in it would never end.
    args->IsDrop = args->SkipQueue = true;
    args->TriggerHierarchyEvents = false;
    // Added before the caller's callback, which therefore finds the queues already settled.
    args->WhenEnded({this, [this, window] { FinishDrop(window); }});
    args->WhenEnded(callback);
    if (!window->IsHidden() && !window->IsHiding()) Guarded("a drop", [&] { window->Hide(args); });
    // If no hide is running for these args, ending them here still runs FinishDrop and releases
    // the lock. When they have ended already, this does nothing.
    if (!window || window->runningHide != args) args->Terminate(); // there is nothing to wait for
}

void Hierarchy::FinishDrop(const Handle<Window>& window) {
    // A window that was shown again in the meantime keeps its places.
    if (!window || !window->IsShownOrOnItsWay()) TakeOutOfQueues(window);
    commandWorker->Unlock();
    // While another lock is held, for instance by a further drop of the same group, the top stays
    // as it is; the drop that frees the queue brings it back.
    if (Handle<IHistoryTrigger> top = TopHistoryWindow(); top && !commandWorker->IsLocked()) {
        if (top->IsHidden()) {
            top->Show();
        } else if (top->IsVisible()) {
            top->Enable();
        }
    }
    FocusTopWindow();
}

void Hierarchy::DropWindowsFromGroup(const std::string& groupKey) {
    // Dropping runs handlers that may change the table, so the loop uses a copy and tests each
    // window.
    for (const WindowTable::Entry& entry : std::vector(windows.Entries())) {
        if (entry.window && entry.window->Group() == groupKey) DropWindow(entry.window);
    }
}

} // namespace Nembrio::UI
