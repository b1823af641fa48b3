#pragma once

#include <functional>
#include <source_location>

namespace engine {

// Runs the program frame by frame. Frame.cpp shows the whole order at a glance.
class Frame {
public:
    // Where rooms above do their work. The order of this list is the order of the frame; those from
    // BeforeStep to StepEnd come once for each due physics step.
    enum Place {
        Input,       // devices are read, pointer events sent
        BeforeStep,  // before the step hooks
        StepBegin,   // after the step hooks: forces of the engine's own parts
        Step,        // the physics step
        StepEnd,     // contacts and triggers are told
        BeforeFrame, // before the frame hooks
        BeforeLate,  // after frame hooks, routines and the main-thread queue
        AfterLate,   // immediate GUI
        Animation,
        Layout, // canvases lay out and build
        Drawing,
        End,
    };

    // Work of a room; lower order goes first. `whilePaused`: it also runs while the application is paused.
    static void Add(Place place, int order, std::function<void()> work, bool whilePaused = false,
                    std::source_location caller = std::source_location::current());

    // One frame that lasts this long; at most 0.2 s of it count for the game.
    static void Run(double seconds);

    // Until the application quits. Answers its exit status.
    static int RunUntilQuit();
};

} // namespace engine
