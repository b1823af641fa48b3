/*
 * Drives the program: each frame runs the registered work place by place, with physics steps,
 * component hooks, routines and loading at fixed points between. Add keeps the work of a place
 * sorted, and Do runs it. During a pause, steps, hooks, routines and loading rest, and only work
 * added with whilePaused goes on. RunUntilQuit repeats frames at the capped rate.
 */
#include "engine/scene/Frame.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Application.h"
#include "engine/scene/ComponentLife.h"
#include "engine/scene/HookList.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Times.h"

#include <chrono>
#include <list>

namespace engine {

namespace {

struct Work {
    int order;
    bool whilePaused;
    std::function<void()> run;
    const char* file; // that added it
};

// A list, because work may be added while other work runs.
std::list<Work>& WorkAt(Frame::Place place) {
    // End is the last place, so End + 1 lists cover them all.
    static auto& places = *new std::array<std::list<Work>, std::size_t(Frame::End) + 1>;
    return places[std::size_t(place)];
}

bool isPaused = false; // as it was when the frame began

void Do(Frame::Place place) {
    for (const Work& work : WorkAt(place)) {
        if (isPaused && !work.whilePaused) continue;
        Guarded("frame", [&] {
            Times::Stretch timed(work.file);
            work.run();
        });
    }
}

void RunStep() {
    Do(Frame::BeforeStep);
    // Must precede the step hooks: HookList::Run passes over components that haven't started.
    HookList::StartNew();
    HookList::Of(Hook::PhysicsStep).Run("OnPhysicsStep", [](Component& component) {
        component.OnPhysicsStep();
    });
    Do(Frame::StepBegin);
    Do(Frame::Step);
    Do(Frame::StepEnd);
    Routines::ResumeForStep();
}

} // namespace

void Frame::Add(Place place, int order, std::function<void()> work, bool whilePaused,
                std::source_location caller) {
    std::list<Work>& all = WorkAt(place);
    // Goes before the first larger order, so equal ones run as they were added: a new 20 among 10,
    // 20, 30 lands just before the 30.
    auto after = std::ranges::find_if(all, [order](const Work& work) { return work.order > order; });
    all.insert(after, {order, whilePaused, std::move(work), caller.file_name()});
}

void Frame::Run(double seconds) {
    Times::Stretch timed(__FILE__); // routines, loading and all that nobody else claims
    isPaused = application.IsPaused();
    Clock::BeginFrame(seconds, isPaused);
    Do(Input);
    if (!isPaused) {
        while (Clock::BeginStep()) RunStep();
        Clock::EndSteps();
        Do(BeforeFrame);
        // Needed again, because a frame may have no step due, and steps may have woken more
        // components.
        HookList::StartNew();
        HookList::Of(Hook::Frame).Run("OnFrame", [](Component& component) { component.OnFrame(); });
        Routines::ResumeForFrame();
    }
    RunPosted();
    if (!isPaused) SceneLoader::Work();
    Do(BeforeLate);
    if (!isPaused) {
        // Who woke since StartNew hasn't started yet and is left out until the next frame.
        HookList::Of(Hook::LateFrame).Run("OnLateFrame", [](Component& component) {
            component.OnLateFrame();
        });
    }
    Do(AfterLate);
    Do(Animation);
    Do(Layout);
    Do(Drawing);
    if (!isPaused) Routines::ResumeForEndOfFrame();
    Do(End);
    // Whatever was marked during the frame has stayed whole through drawing and the End work.
    ComponentLife::EndMarked();
    application.EndFrame();
    // ComponentLife's batches hold plain pointers and ask IsDestroyed after hooks have run, so
    // memory may go only out here, where no batch is under way.
    Lifetime::FreeBuried();
}

int Frame::RunUntilQuit() {
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    Clock::time_point last = Clock::now();
    Clock::time_point next = last;
    do { // a quit that was asked for beforehand is announced by a frame too
        std::this_thread::sleep_until(next);
        Clock::time_point now = Clock::now();
        Run(Seconds(now - last).count());
        last = now;
        auto shortest =
            std::chrono::duration_cast<Clock::duration>(Seconds(1 / engine::Clock::FrameRateCap()));
        // With a cap of 50 a frame gets 20 ms. If one due at 120 ms starts on time, the next is
        // due at 140; if it starts only at 150, the next is due at once, and the lost time is
        // dropped.
        next = std::max(next + shortest, now); // never in a hurry to make up for slow frames
    } while (!application.IsQuitting());
    return application.Status();
}

} // namespace engine
