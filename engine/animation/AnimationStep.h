#pragma once

#include "engine/animation/Clip.h"

namespace engine {

// The animation of a frame, after late frame: state machines, then clips.
class AnimationStep {
public:
    static void Run();
};

// Calls the methods of the events that a clip passed between two times, in seconds.
void SendEvents(const Clip& clip, float before, float after, ClipWrap wrap, SceneObject& object);

} // namespace engine
