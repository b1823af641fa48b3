#pragma once

#include "engine/animation/Clip.h"

namespace engine {

class AnimationTarget;
class Renderer;

// A clip that knows for each of its tracks what it moves below one object.
struct BoundClip {
    Ref<Clip> clip;
    std::vector<int> places; // in the pose, one for each track; -1: there is nothing of that path
};

// Everything below an object that its clips move. Clips are mixed into it by weight, then it is applied at
// once.
class Pose {
public:
    explicit Pose(SceneObject& root) : root(&root) {}

    BoundClip Bind(Ref<Clip> clip);
    // Adds the clip's values at a time, in seconds of the clip.
    void Mix(const BoundClip& clip, float time, float weight);
    void Apply();

private:
    // A place, rotation or scale of an object, or a field of a component.
    struct Part {
        std::string key;
        Handle<Transform> transform;
        Handle<Component> component;
        Renderer* renderer = nullptr;      // that wants to know of changes
        AnimationTarget* target = nullptr; // likewise
        const Class* type = nullptr;       // of the field
        void* field = nullptr;
        int first = 0; // of its numbers, when the track means only one of them
        enum class What { Position, Rotation, Angles, Scale, Field } what = What::Field;

        std::array<float, 4> sum = {};
        int count = 0;
        float weight = 0;
    };
    int Find(const ClipTrack& track);
    static bool FindField(Part& part, const ClipTrack& track);
    static void Write(Part& part);

    Handle<SceneObject> root;
    std::vector<Part> parts;
    std::vector<AnimationTarget*> told; // kept, so that no frame allocates
};

// Where a clip stands after this many seconds, by its way of repeating.
float TimeInClip(float seconds, float length, ClipWrap wrap);

} // namespace engine
