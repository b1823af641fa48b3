/*
 * Runs tweens as routines on one component that is created when first needed. Most public methods
 * read the start value from the object, pack it with the end value into a function of the
 * progress, and give that to Begin, which reserves an id and starts Run. A move with a wait and a
 * turn around a point have routines of their own. The routines share usedID and stopID:
 * StopRoutine only leaves a mark, and the routine itself finds it through HasEnded, cleans up and
 * raises the event.
 */
#include "pluginmanager/toolkit/AnimMaster.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"

namespace PM {

using namespace engine;

namespace {

// Of an element of the interface, or of a mesh whose material others may share.
std::optional<Color> ColorOf(const AnimMaster::Target& target) {
    // No object, or one with neither a Graphic nor a material, has no colour; ChangeAlphaTo turns
    // that into -1.
    if (!target) return std::nullopt;
    if (Handle<Graphic> graphic = target->Get<Graphic>()) return graphic->Color();
    Handle<Renderer> renderer = target->Get<Renderer>();
    Ref<Material> material = renderer ? renderer->OwnMaterial() : nullptr;
    return material ? std::optional(material->Color()) : std::nullopt;
}

// Writes the whole colour and not just its alpha, so a change that others make to red, green or
// blue during a fade is overwritten with the colour from its start.
void SetAlpha(const AnimMaster::Target& target, Color color, float alpha) {
    color.a = alpha;
    if (Handle<Graphic> graphic = target->Get<Graphic>())
        graphic->SetColor(color);
    else if (Handle<Renderer> renderer = target->Get<Renderer>())
        renderer->OwnMaterial()->SetColor(color);
}

// Beside the straight way, the farthest in its middle.
Vector3 OnArc(const Vector3& from, const Vector3& to, const Vector3& beside, float progress) {
    // The sine is 0 at both ends and 1 half-way. From (0, 0, 0) to (10, 0, 0) with (0, 2, 0)
    // beside, progress 0.5 gives (5, 2, 0).
    return Lerp(from, to, progress) + beside * Sin(progress * Pi);
}

} // namespace

DESCRIBE(AnimMaster) {
    c.Base<Component>();
}

AnimMaster& AnimMaster::Instance() {
    static Handle<AnimMaster> instance;
    // The ids, the marks and the counter belong to the instance. When a new one has to be created
    // the ids begin at 1 again, so an id kept from before may then mean another tween.
    if (!instance) instance = scenes.Active()->Create("animMaster")->Add<AnimMaster>();
    return *instance;
}

// With a time of 0 the end is shown and the event raised before the caller has received the id.
int AnimMaster::Begin(Target target, float seconds, Show show) {
    if (!target) return -1;
    AnimMaster& master = Instance();
    int id = master.NewId();
    master.Component::Start(master.Run(id, target, seconds, std::move(show)));
    return id;
}

int AnimMaster::NewId() {
    // The insertion both tests whether the number is free and reserves it. The first id is 1,
    // which keeps -1 free for failure.
    while (!usedID.insert(++newIDCounter).second) {
    }
    return newIDCounter;
}

Routine AnimMaster::Run(int id, Target target, float seconds, Show show) {
    double start = Clock::RealTime();
    while (Clock::RealTime() - start < seconds) {
        co_await EndOfFrame();
        // The object may have gone or a stop been asked for during the wait, so this check has to
        // come between the wait and the use of the target.
        if (HasEnded(id, target)) co_return;
        show(float(Clock::RealTime() - start) / seconds);
    }
    // Frames seldom hit the end exactly. With 0.5 seconds and frames at 0.48 and 0.52 the last
    // progress is 1.04, and this sets the exact end value in the same frame. It also does all the
    // work when the time is 0.
    show(1);
    Finish(id);
}

Routine AnimMaster::MoveWithWait(int id, Target target, Vector3 to, float seconds, float wait,
                                 bool waitOnStart) {
    // A stop asked for during this wait is noticed only when the wait is over.
    if (waitOnStart && wait > 0) co_await Seconds(wait);
    if (HasEnded(id, target)) co_return;
    double start = Clock::RealTime();
    // Read after the wait, so the way begins where the object stands by then.
    Vector3 from = target->Transform().Position();
    // With 3 seconds and a wait of 1 the way itself takes 2. If the wait is as long as the whole
    // time or longer, there is no way and the object jumps to its goal.
    while (Clock::RealTime() - start < seconds - wait) {
        co_await EndOfFrame();
        if (HasEnded(id, target)) co_return;
        target->Transform().SetPosition(Lerp(from, to, float(Clock::RealTime() - start) / (seconds - wait)));
    }
    if (!waitOnStart && wait > 0) co_await Seconds(wait);
    // A stop that came during the closing wait is dropped here, so the tween counts as finished
    // and not as interrupted; HasEnded can then only report a lost object.
    stopID.erase(id); // it has arrived
    if (HasEnded(id, target)) co_return;
    target->Transform().SetPosition(to);
    Finish(id);
}

// Turns with the game's time, and makes up for the rest at the end.
Routine AnimMaster::TurnAround(int id, Target target, Vector3 axis, Vector3 point, float degrees,
                               float seconds) {
    double start = Clock::RealTime();
    float turned = 0;
    while (Clock::RealTime() - start < seconds) {
        co_await EndOfFrame();
        if (HasEnded(id, target)) co_return;
        // 90 degrees in 2 seconds make 0.9 degrees in a frame of 0.02. Each step is added to where
        // the object is now, so moves made by others are kept, unlike in the tweens that set
        // absolute values.
        float step = FrameTime() * degrees / seconds;
        turned += step;
        target->Transform().TurnAround(point, axis, step);
    }
    // The rest may be large if the game's time ran slowly, and is negative if the steps went too
    // far, which turns the object back a little.
    target->Transform().TurnAround(point, axis, degrees - turned);
    Finish(id);
}

// When this is true the id is released and the event raised already, so the routine must return at
// once and not call Finish. A lost object goes before a stop if both apply.
bool AnimMaster::HasEnded(int id, const Target& target) {
    bool isGone = !target;
    if (!isGone && !stopID.contains(id)) return false;
    // Released before the event is raised, so that a listener that asks RoutineStillAlive hears
    // that the tween is over.
    usedID.erase(id);
    stopID.erase(id);
    (isGone ? animatedObjectIsNullEvent : interruptAnimationEvent).Raise(id);
    return true;
}

void AnimMaster::Finish(int id) {
    usedID.erase(id);
    stopID.erase(id);
    stopAnimationEvent.Raise(id);
}

void AnimMaster::StopRoutine(int id) {
    AnimMaster& master = Instance();
    // Only ids in use are marked; -1 or the id of a tween that has ended leaves nothing behind.
    if (master.usedID.contains(id)) master.stopID.insert(id);
}

bool AnimMaster::RoutineStillAlive(int id) {
    AnimMaster& master = Instance();
    // False from the moment a stop is asked for, though the object's routine has yet to raise its
    // event.
    return master.usedID.contains(id) && !master.stopID.contains(id);
}

int AnimMaster::ChangeAlphaTo(Target target, float from, float to, float seconds) {
    std::optional<Color> color = ColorOf(target);
    if (!color) return -1;
    // The start value is set at once, and the shorter overload then reads it back as its own
    // start. The other methods with a start value work the same way.
    SetAlpha(target, *color, from);
    return ChangeAlphaTo(target, to, seconds);
}

int AnimMaster::ChangeAlphaTo(Target target, float to, float seconds) {
    std::optional<Color> color = ColorOf(target);
    if (!color) return -1;
    return Begin(target, seconds,
                 [=](float progress) { SetAlpha(target, *color, Lerp(color->a, to, progress)); });
}

int AnimMaster::ChangeCameraOrthographicSize(Handle<Camera> camera, float from, float to, float seconds) {
    if (!camera || !camera->isOrthographic) return -1;
    camera->orthographicSize = from;
    return ChangeCameraOrthographicSize(camera, to, seconds);
}

int AnimMaster::ChangeCameraOrthographicSize(Handle<Camera> camera, float to, float seconds) {
    if (!camera || !camera->isOrthographic) return -1;
    float from = camera->orthographicSize;
    // The camera's object is the target, so the tween ends with its event when that object goes.
    return Begin(&camera->Object(), seconds,
                 [=](float progress) { camera->orthographicSize = Lerp(from, to, progress); });
}

int AnimMaster::ScaleFromTo(Target target, Vector3 from, Vector3 to, float seconds) {
    // A missing object is passed on, and ScaleTo answers -1 for it.
    if (target) target->Transform().SetLocalScale(from);
    return ScaleTo(target, to, seconds);
}

int AnimMaster::ScaleTo(Target target, Vector3 to, float seconds) {
    if (!target) return -1;
    Vector3 from = target->Transform().LocalScale();
    return Begin(target, seconds,
                 [=](float progress) { target->Transform().SetLocalScale(Lerp(from, to, progress)); });
}

int AnimMaster::MoveFromTo(Target target, Vector3 from, Vector3 to, float seconds) {
    // A straight move is a curve with no deviation.
    return CurveMove(target, from, to, seconds, 0, {});
}

int AnimMaster::MoveTo(Target target, Vector3 to, float seconds) {
    return CurveMove(target, to, seconds, 0, {});
}

int AnimMaster::MoveTo(Target target, Vector3 to, float seconds, float wait, bool waitOnStart) {
    if (!target) return -1;
    AnimMaster& master = Instance();
    int id = master.NewId();
    master.Component::Start(master.MoveWithWait(id, target, to, seconds, wait, waitOnStart));
    return id;
}

int AnimMaster::MoveLocalFromTo(Target target, Vector3 from, Vector3 to, float seconds) {
    return CurveLocalMove(target, from, to, seconds, 0, {});
}

int AnimMaster::MoveLocalTo(Target target, Vector3 to, float seconds) {
    return CurveLocalMove(target, to, seconds, 0, {});
}

int AnimMaster::CurveMove(Target target, Vector3 from, Vector3 to, float seconds, float deviation,
                          Vector3 direction) {
    if (target) target->Transform().SetPosition(from);
    return CurveMove(target, to, seconds, deviation, direction);
}

int AnimMaster::CurveMove(Target target, Vector3 to, float seconds, float deviation, Vector3 direction) {
    if (!target) return -1;
    Vector3 from = target->Transform().Position();
    // Only the way of the direction counts, not its length: (0, 5, 0) with a deviation of 2 gives
    // (0, 2, 0). A negative deviation bends to the other side.
    Vector3 beside = direction.Normalized() * deviation;
    return Begin(target, seconds,
                 [=](float progress) { target->Transform().SetPosition(OnArc(from, to, beside, progress)); });
}

int AnimMaster::CurveLocalMove(Target target, Vector3 from, Vector3 to, float seconds, float deviation,
                               Vector3 direction) {
    if (target) target->Transform().SetLocalPosition(from);
    return CurveLocalMove(target, to, seconds, deviation, direction);
}

int AnimMaster::CurveLocalMove(Target target, Vector3 to, float seconds, float deviation, Vector3 direction) {
    if (!target) return -1;
    Vector3 from = target->Transform().LocalPosition();
    Vector3 beside = direction.Normalized() * deviation;
    return Begin(target, seconds, [=](float progress) {
        target->Transform().SetLocalPosition(OnArc(from, to, beside, progress));
    });
}

int AnimMaster::Rotate(Target target, Quaternion from, Quaternion to, float seconds) {
    if (target) target->Transform().SetLocalRotation(from);
    return Rotate(target, to, seconds);
}

int AnimMaster::Rotate(Target target, Quaternion to, float seconds) {
    if (!target) return -1;
    Quaternion from = target->Transform().LocalRotation();
    return Begin(target, seconds,
                 [=](float progress) { target->Transform().SetLocalRotation(Lerp(from, to, progress)); });
}

int AnimMaster::RotateTowardsToPoint(Target target, Vector3 axis, Vector3 point, float degrees,
                                     float seconds) {
    if (!target) return -1;
    AnimMaster& master = Instance();
    int id = master.NewId();
    master.Component::Start(master.TurnAround(id, target, axis, point, degrees, seconds));
    return id;
}

} // namespace PM
