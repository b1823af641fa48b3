/*
 * Runs coroutines across frames. Start links a routine to its owner and executes it up to its
 * first wait; each co_await goes through await_transform, which files a numbered Waiting and
 * suspends. The ResumeFor methods empty the queues, Continue drops entries that no longer count,
 * and Execute resumes the rest. End destroys the coroutine and wakes the routines that wait for
 * it. Nothing is locked, so all calls must come from one thread.
 */
#include "engine/scene/Routines.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A place in a queue. It counts only while the routine is still at the same wait.
struct Routines::Waiting {
    // Keeps the state alive while it is queued, even if the routine has ended meanwhile.
    std::shared_ptr<RoutineState> state;
    std::uint32_t wait = 0;
    std::int64_t earliest = 0; // frame, or step for those that wait for one
    double due = 0;            // of timers
    std::uint64_t number = 0;

    // Of timers due at 3 and 5, the one at 3 is on top. With equal times the lower number, the one
    // added first, goes first.
    bool operator<(const Waiting& other) const { // heaps have the greatest on top: the earliest
        return due != other.due ? due > other.due : number > other.number;
    }
};

// Owns the coroutine frame, whose promise points back here without owning. The state outlives the
// frame, so handles can still ask whether the routine has ended.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
    std::coroutine_handle<> frame; // none once it ended
    Handle<Described> self;        // whose method it is
    // Tells a routine that never had an object from one whose object died, as self is empty in
    // both cases.
    bool hasSelf = false;
    Component* owner = nullptr;
    RoutineState* previousOfOwner = nullptr;
    RoutineState* nextOfOwner = nullptr;
    // Its place in Queues::all, kept up to date by Leave, so that removal needs no search.
    std::size_t index = 0; // among all
    // Counts the waits begun. A queue entry with a lower number is out of date and is dropped when
    // its turn comes, so queues are never searched.
    std::uint32_t wait = 0;
    bool isStarted = false;
    bool isStopped = false;
    bool isDue = false; // its wait ended while it was stopped
    bool isExecuting = false;
    bool mustEnd = false; // as soon as it lets go of the processor
    bool hasFailed = false;
    std::source_location place;
    Delegate<bool()> condition;
    Delegate<void()> completed;
    std::vector<Routines::Waiting> followers; // routines that wait for this one

    ~RoutineState() {
        if (frame) frame.destroy(); // it was never started
    }
    bool IsOrphan() const { return hasSelf && !self; }
    std::string OwnerPath() const {
        if (auto* component = As<Component>(self.Get())) return component->Object().Path();
        if (self) return self->GetClass().Name();
        return owner ? owner->Object().Path() : "";
    }
};

// Routines that go on at the next visit. Who joins during a visit waits for the one after.
class Routines::Queue {
public:
    void Add(Waiting waiting) { entries.push_back(std::move(waiting)); }
    template <class Visitor>
    void Empty(const Visitor& visitor) {
        if (entries.empty()) return;
        // The visitor may call Add, which could move the elements under the loop; after the swap
        // it adds to the other vector. A visitor must not empty the same queue again.
        visited.swap(entries);
        for (Waiting& waiting : visited) visitor(waiting);
        visited.clear();
    }

private:
    std::vector<Waiting> entries;
    std::vector<Waiting> visited;
};

// Sleeping routines cost nothing until the first is due.
class Routines::Timers {
public:
    void Add(Waiting waiting, double due) {
        static std::uint64_t lastNumber = 0;
        waiting.due = due;
        waiting.number = ++lastNumber;
        heap.push_back(std::move(waiting));
        std::ranges::push_heap(heap, std::less());
    }
    void MoveDue(double now, Queue& queue) {
        // Due routines are only handed to the queue, earliest first; they go on when that is
        // visited.
        while (!heap.empty() && heap.front().due <= now) {
            std::ranges::pop_heap(heap, std::less());
            queue.Add(std::move(heap.back()));
            heap.pop_back();
        }
    }

private:
    std::vector<Waiting> heap;
};

struct Routines::Queues {
    Queue frame;
    Queue conditions;
    Queue step;
    Queue endOfFrame;
    Timers frames;
    Timers gameTime;
    Timers realTime;
    std::int64_t steps = 0;
    std::vector<std::shared_ptr<RoutineState>> all;
    // Runs on from frame to frame, so EndOrphans comes round to all routines in turn.
    std::size_t nextChecked = 0;
};

Routines::Queues& Routines::TheQueues() {
    static Queues& queues = *new Queues;
    return queues;
}

RunningRoutine Routines::Start(Routine routine, Component* owner, Delegate<void()> completed) {
    std::shared_ptr<RoutineState> state = std::move(routine.state);
    RunningRoutine running(state);
    // A routine can be started once. A second start changes neither owner nor completion and
    // returns the same one.
    if (!state || state->isStarted) return running;
    if (owner && (owner->IsDestroyed() || !owner->Object().IsActive())) {
        std::string where = owner->IsDestroyed() ? "a destroyed component of " : "the inactive object ";
        LogError("a routine cannot start on " + where + owner->Object().Path());
        // The coroutine has not run yet, so it can be destroyed at once. The result then counts as
        // ended, and the completion is not called.
        std::exchange(state->frame, nullptr).destroy();
        return running;
    }
    state->isStarted = true;
    state->owner = owner;
    if (owner) {
        state->nextOfOwner = owner->firstRoutine;
        if (owner->firstRoutine) owner->firstRoutine->previousOfOwner = state.get();
        owner->firstRoutine = state.get();
    }
    auto& all = TheQueues().all;
    state->index = all.size();
    all.push_back(state);
    Execute(*state);
    // The first run may already have ended the routine. Its completion is then posted, so the
    // caller has the result in hand before it is called.
    if (state->frame) {
        state->completed = std::move(completed);
    } else if (completed && !state->hasFailed) {
        Post([completed] {
            if (completed) completed();
        });
    }
    return running;
}

// End unlinks the first routine even while it is executing, so the loop moves on with every turn.
void Routines::EndAllOf(Component& owner) {
    while (owner.firstRoutine) End(*owner.firstRoutine);
}

void Routines::StopAllOf(Component& owner) {
    // Stop leaves the list as it is, so the links stay valid during the walk.
    for (RoutineState* state = owner.firstRoutine; state; state = state->nextOfOwner) {
        RunningRoutine(state->shared_from_this()).Stop();
    }
}

Routines::Waiting Routines::NewWait(RoutineState& state) {
    // Raising the count makes all earlier entries of this routine void: once it is 4, an entry
    // with 3 is ignored. The routine goes on in the next frame at the soonest.
    return {state.shared_from_this(), ++state.wait, Clock::FrameCount() + 1};
}

void Routines::Begin(RoutineState& state, Wait wait) {
    Queues& queues = TheQueues();
    Waiting waiting = NewWait(state);
    switch (wait.what) {
    case Wait::For::Frames:
        if (wait.amount <= 1) return queues.frame.Add(std::move(waiting));
        // NextFrame(3) called in frame 10 is due in frame 13. A single frame needs no timer and
        // goes straight to the queue.
        return queues.frames.Add(std::move(waiting), double(Clock::FrameCount()) + wait.amount);
    case Wait::For::GameTime: return queues.gameTime.Add(std::move(waiting), Clock::GameTime() + wait.amount);
    case Wait::For::RealTime: return queues.realTime.Add(std::move(waiting), Clock::RealTime() + wait.amount);
    case Wait::For::PhysicsStep:
        waiting.earliest = queues.steps + 1;
        return queues.step.Add(std::move(waiting));
    // Here earliest is not looked at: a wait begun during a frame ends with that same frame, and
    // one begun during the visit ends with the next.
    case Wait::For::EndOfFrame: return queues.endOfFrame.Add(std::move(waiting));
    case Wait::For::Condition:
        state.condition = std::move(wait.condition);
        return queues.conditions.Add(std::move(waiting));
    }
}

void Routines::ResumeForStep() {
    Queues& queues = TheQueues();
    // Raised before the visit: a wait begun after step 7 has 8 as its earliest step and goes on in
    // step 8.
    ++queues.steps;
    queues.step.Empty([&](Waiting& waiting) {
        if (waiting.earliest > queues.steps) return queues.step.Add(std::move(waiting));
        Continue(waiting);
    });
}

void Routines::ResumeForFrame() {
    Queues& queues = TheQueues();
    std::int64_t now = Clock::FrameCount();
    // Timers come first, so what is due goes on in this same visit.
    queues.gameTime.MoveDue(Clock::GameTime(), queues.frame);
    queues.realTime.MoveDue(Clock::RealTime(), queues.frame);
    queues.frames.MoveDue(double(now), queues.frame);
    queues.frame.Empty([&](Waiting& waiting) {
        // Also holds back timers that were due at once: Seconds(0) begun earlier in frame 10 has
        // 11 as its earliest frame and is put back.
        if (waiting.earliest > now) return queues.frame.Add(std::move(waiting));
        Continue(waiting);
    });
    queues.conditions.Empty([&](Waiting& waiting) {
        RoutineState& state = *waiting.state;
        if (state.wait != waiting.wait || !state.frame) return;
        // Checked before the condition is asked, since that may use the object that died.
        if (state.IsOrphan()) return End(state);
        bool isTrue = false;
        try {
            // A routine resumed just above may have begun this wait in the current frame; it is
            // first asked in the next. A stopped one stays in the queue unasked.
            isTrue = waiting.earliest <= now && !state.isStopped && state.condition();
        } catch (...) {
            LogException("condition of a routine of " + state.OwnerPath(), std::current_exception());
            return End(state);
        }
        if (!isTrue) return queues.conditions.Add(std::move(waiting));
        Continue(waiting);
    });
    EndOrphans();
}

void Routines::ResumeForEndOfFrame() {
    TheQueues().endOfFrame.Empty([](Waiting& waiting) { Continue(waiting); });
}

void Routines::Continue(const Waiting& waiting) {
    RoutineState& state = *waiting.state;
    if (state.wait != waiting.wait || !state.frame) return;
    if (state.IsOrphan()) return End(state);
    if (state.isStopped) {
        // This entry is used up, so the flag must tell Resume that the wait is over.
        state.isDue = true;
        return;
    }
    Execute(state);
}

void Routines::Execute(RoutineState& state) {
    // The routine may drop the last other reference to its state while it runs, and the state is
    // still needed below.
    std::shared_ptr<RoutineState> held = state.shared_from_this();
    state.isExecuting = true;
    state.frame.resume();
    state.isExecuting = false;
    // Suspended at its next wait, which has already filed its entry, so nothing is left to do.
    if (!state.mustEnd && !state.frame.done()) return;
    // In the first run this is still empty; Start takes care of the completion then.
    Delegate<void()> completed = std::move(state.completed);
    // A routine that threw or was ended from outside does not report completion.
    bool isComplete = !state.mustEnd && !state.hasFailed;
    End(state);
    if (isComplete) Tell(completed);
}

void Routines::End(RoutineState& state) {
    std::shared_ptr<RoutineState> held = state.shared_from_this();
    // Comes before the test for execution, because EndAllOf relies on the routine leaving its
    // owner in any case.
    Leave(state);
    if (state.isExecuting) {
        // A coroutine cannot be destroyed while it runs. Execute sees the flag at the next
        // suspension and calls End again.
        state.mustEnd = true;
        return;
    }
    // Cleared before it is destroyed, so destructors of its local variables already see the
    // routine as ended.
    if (state.frame) std::exchange(state.frame, nullptr).destroy();
    // They go on in the next frame, also when this routine failed or was ended early. Taking the
    // list out keeps them from being woken twice.
    for (Waiting& follower : std::exchange(state.followers, {})) {
        follower.earliest = Clock::FrameCount() + 1;
        TheQueues().frame.Add(std::move(follower));
    }
}

// Takes it off the lists; ending twice does no harm.
void Routines::Leave(RoutineState& state) {
    auto& all = TheQueues().all;
    // After removal the index may lie past the end or belong to another routine, hence the
    // comparison.
    if (state.index < all.size() && all[state.index].get() == &state) {
        // The last one fills the gap: with five routines, removing index 1 moves the one at 4
        // there. The order of the list is not kept.
        all.back()->index = state.index;
        std::swap(all[state.index], all.back());
        all.pop_back();
    }
    if (!state.owner) return;
    if (state.nextOfOwner) state.nextOfOwner->previousOfOwner = state.previousOfOwner;
    if (state.previousOfOwner)
        state.previousOfOwner->nextOfOwner = state.nextOfOwner;
    else
        state.owner->firstRoutine = state.nextOfOwner;
    state.owner = nullptr;
}

// Routines whose object died while nothing woke them, and stopped ones that nobody can resume. A few are
// looked at in each frame.
void Routines::EndOrphans() {
    Queues& queues = TheQueues();
    // With 100 routines a full round takes about 13 frames.
    for (int i = 0; i < 8 && !queues.all.empty(); ++i) {
        const std::shared_ptr<RoutineState>& state = queues.all[queues.nextChecked++ % queues.all.size()];
        // A count of 1 means that only this list holds it: no handle could resume it, and no queue
        // entry is left.
        bool isForgotten = state->isStopped && state.use_count() == 1 && state->followers.empty();
        if (state->IsOrphan() || isForgotten) End(*state);
    }
}

std::vector<Routines::Info> Routines::All() {
    std::vector<Info> found;
    for (const auto& state : TheQueues().all) {
        found.push_back({state->OwnerPath(), state->isStopped, state->place});
    }
    return found;
}

bool RunningRoutine::IsRunning() const {
    return state && state->frame && !state->isStopped;
}

bool RunningRoutine::IsStopped() const {
    return state && state->frame && state->isStopped;
}

bool RunningRoutine::HasEnded() const {
    return !state || !state->frame;
}

void RunningRoutine::Stop() {
    if (HasEnded()) return;
    state->isStopped = true;
    // Dropped for good; Resume does not bring it back.
    state->completed = nullptr;
}

void RunningRoutine::Resume() {
    if (!IsStopped()) return;
    state->isStopped = false;
    // If the wait is still running, its entry is in the queue and will wake the routine.
    // Seconds(5) stopped at 2 and resumed at 3 goes on at 5; resumed at 7, it goes on in the next
    // frame.
    if (std::exchange(state->isDue, false)) Routines::Begin(*state, NextFrame());
}

RunningRoutine Start(Routine routine, Delegate<void()> completed) {
    return Routines::Start(std::move(routine), nullptr, std::move(completed));
}

namespace {

Routine CallAfter(Wait wait, Delegate<void()> call) {
    co_await wait;
    if (call) call();
}

} // namespace

RunningRoutine After(double gameSeconds, Delegate<void()> call) {
    return Start(CallAfter(Seconds(gameSeconds), std::move(call)));
}

RunningRoutine AfterReal(double seconds, Delegate<void()> call) {
    return Start(CallAfter(RealSeconds(seconds), std::move(call)));
}

namespace internal {

// The state has no owner until get_return_object, which a coroutine calls once right after making
// its promise.
RoutinePromise::RoutinePromise(std::coroutine_handle<> frame, Described* self) : state(new RoutineState) {
    state->frame = frame;
    state->self = self;
    state->hasSelf = self != nullptr;
}

Routine RoutinePromise::get_return_object() const {
    // Must happen just once, as a second shared_ptr from the bare pointer would delete the state
    // twice. From here on shared_from_this works.
    return Routine(std::shared_ptr<RoutineState>(state));
}

void RoutinePromise::unhandled_exception() const noexcept {
    // The coroutine then stops at its final suspension, where Execute finds it done and ends it
    // without completion.
    state->hasFailed = true;
    LogException("routine of " + state->OwnerPath(), std::current_exception());
}

RoutinePromise::Suspended RoutinePromise::await_transform(Wait wait, std::source_location place) {
    SetPlace(place);
    Routines::Begin(*state, std::move(wait));
    return {};
}

RoutinePromise::Suspended RoutinePromise::await_transform(const RunningRoutine& routine,
                                                          std::source_location place) {
    // An ended routine wakes nobody any more, so this waits for a frame instead of forever.
    if (routine.HasEnded()) return await_transform(NextFrame(), place);
    SetPlace(place);
    routine.state->followers.push_back(Routines::NewWait(*state));
    return {};
}

RoutinePromise::Suspended RoutinePromise::await_transform(Routine routine, std::source_location place) {
    // The inner routine runs up to its first wait right here. If it ends at once or cannot start,
    // the outer one goes on in the next frame.
    return await_transform(Routines::Start(std::move(routine), state->owner, nullptr), place);
}

std::function<void()> RoutinePromise::WakeLater(RoutineState& state) {
    // The wait is numbered when the function is made, not when it is called. A call that comes
    // after the routine has moved on is therefore ignored.
    return [waiting = Routines::NewWait(state)] {
        Routines::Waiting woken = waiting;
        // Counted from the waking, which may come many frames after the wait began.
        woken.earliest = Clock::FrameCount() + 1;
        Routines::TheQueues().frame.Add(std::move(woken));
    };
}

void RoutinePromise::SetPlace(const std::source_location& place) {
    state->place = place;
}

} // namespace internal

} // namespace engine
