#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

#include <set>

namespace PM {

// Moves, scales, turns and fades any object over a time in real seconds. Each tween has an id and ends in
// exactly one of the three events, which may come inside the call that starts it. Only a change of scene ends
// them all silently. What can't be done at all answers -1.
class AnimMaster : public engine::Component {
    DESCRIBED(AnimMaster)

public:
    using Target = engine::Handle<engine::SceneObject>;
    using Vector3 = engine::Vector3;
    using Quaternion = engine::Quaternion;

    inline static engine::Event<int> stopAnimationEvent;
    inline static engine::Event<int> interruptAnimationEvent;
    inline static engine::Event<int> animatedObjectIsNullEvent;

    static int ChangeAlphaTo(Target target, float from, float to, float seconds);
    static int ChangeAlphaTo(Target target, float to, float seconds);
    static int ChangeCameraOrthographicSize(engine::Handle<engine::Camera> camera, float from, float to,
                                            float seconds); // -1 for a camera with perspective
    static int ChangeCameraOrthographicSize(engine::Handle<engine::Camera> camera, float to, float seconds);
    static int ScaleFromTo(Target target, Vector3 from, Vector3 to, float seconds);
    static int ScaleTo(Target target, Vector3 to, float seconds);
    static int MoveFromTo(Target target, Vector3 from, Vector3 to, float seconds);
    static int MoveTo(Target target, Vector3 to, float seconds);
    // The seconds contain a wait in game time, before or after the way.
    static int MoveTo(Target target, Vector3 to, float seconds, float wait, bool waitOnStart);
    static int MoveLocalFromTo(Target target, Vector3 from, Vector3 to, float seconds);
    static int MoveLocalTo(Target target, Vector3 to, float seconds);
    // Half-way it is this far beside the straight line.
    static int CurveMove(Target target, Vector3 from, Vector3 to, float seconds, float deviation,
                         Vector3 direction);
    static int CurveMove(Target target, Vector3 to, float seconds, float deviation, Vector3 direction);
    static int CurveLocalMove(Target target, Vector3 from, Vector3 to, float seconds, float deviation,
                              Vector3 direction);
    static int CurveLocalMove(Target target, Vector3 to, float seconds, float deviation, Vector3 direction);
    static int Rotate(Target target, Quaternion from, Quaternion to, float seconds);
    static int Rotate(Target target, Quaternion to, float seconds);
    static int RotateTowardsToPoint(Target target, Vector3 axis, Vector3 point, float degrees, float seconds);

    static void StopRoutine(int id); // with the next frame; the object stays where it is
    static bool RoutineStillAlive(int id);

private:
    using Show = std::function<void(float progress)>; // 0 to 1, and perhaps a little more before the end

    static AnimMaster& Instance();
    static int Begin(Target target, float seconds, Show show);

    int NewId();
    engine::Routine Run(int id, Target target, float seconds, Show show);
    engine::Routine MoveWithWait(int id, Target target, Vector3 to, float seconds, float wait,
                                 bool waitOnStart);
    engine::Routine TurnAround(int id, Target target, Vector3 axis, Vector3 point, float degrees,
                               float seconds);
    bool HasEnded(int id, const Target& target); // tells why
    void Finish(int id);

    std::set<int> usedID;
    std::set<int> stopID; // asked to stop, and not yet noticed
    int newIDCounter = 0;
};

} // namespace PM
