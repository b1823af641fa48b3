/*
 * Moves, scales and turns an object between ends that its template declares. Build resolves these
 * ends, against the start values, each other or the screen, into containers, and SetAnimationTime
 * puts the object at one moment of them. Begin starts a routine that does so frame by frame, while
 * ShowMoment does it once. Both build anew, so changed data count from then on. The start values
 * are taken once and stay until InitStartValues is called again.
 */
#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(AnimationWrapMode) {
    c.VALUE(None).VALUE(Loop).VALUE(PingPong);
}
DESCRIBE(ActionOnAwake) {
    c.VALUE(None).VALUE(Play).VALUE(Rewind).VALUE(Hide);
}
DESCRIBE(TimeMode) {
    c.VALUE(RealTime).VALUE(GameTime);
}
DESCRIBE(VelkanAnimationPMGUI) {
    c.Base<Component>();
    c.FIELD(sceneIconId).FIELD(animationTime).FIELD(startDelay).FIELD(wrapMode).FIELD(actionOnAwake);
    c.FIELD(timeMode).FIELD(boundsObject).FIELD(animationData).FIELD(Speed);
}

void VelkanAnimationPMGUI::OnCreated() {
    // Taken before Hide or Rewind can change the object; otherwise "Current" would mean the hidden
    // scale of 0.
    if (!start) InitStartValues();
    switch (actionOnAwake) {
    case ActionOnAwake::None: break;
    case ActionOnAwake::Play: Play(); break;
    case ActionOnAwake::Rewind: Rewind(); break;
    case ActionOnAwake::Hide: Hide(); break;
    }
}

void VelkanAnimationPMGUI::OnDisabled() {
    // Ends the play without AnimationStopped, which only Stop raises.
    player.Stop();
    isPlaying = false;
}

void VelkanAnimationPMGUI::InitStartValues() {
    engine::Transform& place = Transform();
    start = {place.LocalPosition(), place.Position(), place.LocalScale(), place.LocalAngles()};
}

void VelkanAnimationPMGUI::Hide() {
    Transform().SetLocalScale({});
}

void VelkanAnimationPMGUI::Play(float startTime) {
    Begin(startTime, false);
}

void VelkanAnimationPMGUI::PlayReverse() {
    Begin(0, true);
}

// Reversed swaps the two ends in Build while time still runs forward. A Speed below 0 keeps the
// ends and runs time backward.
void VelkanAnimationPMGUI::Begin(float startTime, bool isReversed) {
    if (!Object().IsActive()) return;
    // Two players would pull at the same object, so the former one goes first.
    player.Stop();
    isPlaying = true;
    Build(isReversed);
    player = Start(AnimationPlayer(startTime, isReversed));
}

void VelkanAnimationPMGUI::Stop() {
    player.Stop();
    isPlaying = false;
    AnimationStopped.Raise(*this);
}

Routine VelkanAnimationPMGUI::AnimationPlayer(float startTime, bool isReversed) {
    // A copy: PingPong turns its sign without touching Speed, and a new Speed counts from the next
    // play on.
    float rate = Speed;
    double origin = GameTime();
    if (startDelay > 0) {
        while (GameTime() - origin < startDelay) co_await NextFrame();
        // Adding the delay, instead of reading the clock again, keeps what the frame overshot: a
        // delay of 0.5 that ends at 0.52 starts the motion at 0.02.
        origin += startDelay;
    }
    while (true) {
        float played = (startTime + float(GameTime() - origin)) * rate;
        // Backward, played is negative and counts down from the end: with animationTime 0.5 and
        // rate -2, after 0.1 seconds it is -0.2 and the moment 0.3. At rate 0 the moment stays.
        if (rate != 0) currentTime = rate > 0 ? played : animationTime + played;
        bool isOver = SetAnimationTime(currentTime);
        co_await NextFrame();
        // Looked at only after the wait, so the last moment stands for a frame before the play
        // ends or repeats.
        if (!isOver) continue;
        if (wrapMode == AnimationWrapMode::None) break;
        // The offset counts for the first round only.
        startTime = 0;
        origin = GameTime();
        if (wrapMode == AnimationWrapMode::PingPong)
            rate = -rate;
        else
            ShowMoment(0, isReversed);
    }
    // Cleared before the event, so that a listener can start the next play without its flag being
    // overwritten here.
    isPlaying = false;
    AnimationFinished.Raise(*this);
}

double VelkanAnimationPMGUI::GameTime() const {
    return timeMode == TimeMode::RealTime ? Clock::RealTime() : Clock::GameTime();
}

void VelkanAnimationPMGUI::ShowMoment(float time, bool isReversed) {
    Build(isReversed);
    currentTime = time;
    SetAnimationTime(time);
}

bool VelkanAnimationPMGUI::SetAnimationTime(float targetTime) {
    bool isOutside = true;
    for (const AnimationContainerPMGUI& animation : animations) {
        // MoveTo comes first in the condition, so each container moves even when an earlier one
        // has already settled the answer. Without containers the time counts as outside, and a
        // play is over at once.
        if (animation.MoveTo(Transform(), targetTime)) isOutside = false;
    }
    return isOutside;
}

void VelkanAnimationPMGUI::Build(bool isReversed) {
    if (!start) InitStartValues();
    animations.clear();
    auto add = [&](AnimationType type, auto values) {
        const AnimationDataPMGUI* data = GetDataOfType(type);
        if (!data) return;
        auto [from, to] = values(*data);
        // Swapped only after both are resolved, so a relative end means the same in both
        // directions.
        if (isReversed) std::swap(from, to);
        animations.push_back({type, data->ease, animationTime, from, to});
    };
    auto angles = [&](RotationType type, const Vector3& declared) {
        return type == RotationType::CurrentRotation ? start->localAngles : declared;
    };
    add(AnimationType::Rotate, [&](const AnimationDataPMGUI& data) {
        return std::pair(angles(data.rotationFromType, data.rotationFrom),
                         angles(data.rotationToType, data.rotationTo));
    });
    add(AnimationType::Scale, [&](const AnimationDataPMGUI& data) { return Scales(data); });
    add(AnimationType::Move, [&](const AnimationDataPMGUI& data) { return Positions(data); });
}

// A relative end follows the other one.
std::pair<Vector3, Vector3> VelkanAnimationPMGUI::Scales(const AnimationDataPMGUI& data) const {
    auto resolve = [&](ScaleType type, const Vector3& declared, const Vector3& other) {
        if (type == ScaleType::CurrentScale) return start->localScale;
        return type == ScaleType::RelativeScale ? engine::Scale(declared, other) : declared;
    };
    Vector3 from, to;
    // A relative start needs the end first: 0.5 relative to an end of 2 starts at 1. If both are
    // relative, the end is measured against 1 and stays as declared.
    if (data.scaleFromType == ScaleType::RelativeScale) {
        to = resolve(data.scaleToType, data.scaleTo, {1, 1, 1});
        from = resolve(data.scaleFromType, data.scaleFrom, to);
    } else {
        from = resolve(data.scaleFromType, data.scaleFrom, {1, 1, 1});
        to = resolve(data.scaleToType, data.scaleTo, from);
    }
    return {from, to};
}

std::pair<Vector3, Vector3> VelkanAnimationPMGUI::Positions(const AnimationDataPMGUI& data) const {
    auto isEdge = [](PositionType type) {
        return type == PositionType::ScreenEdgeInside || type == PositionType::ScreenEdgeOutside;
    };
    bool isOfScreen = data.compensateLocalPosition;
    // The place from which an edge is looked for: in the world with compensateLocalPosition, else
    // in the parent's space.
    Vector3 origin = isOfScreen ? start->position : start->localPosition;
    auto resolve = [&](PositionType type, const Vector3& declared, ScreenEdgePosition edge,
                       const Vector2& margin, const Vector3& other) -> Vector3 {
        if (type == PositionType::CurrentPosition) return start->localPosition;
        if (type == PositionType::RelativeVector) return declared + other;
        if (!isEdge(type))
            return isOfScreen ? FromScreen(PlacementManagerPMGUI::TransformPoint(declared)) : declared;
        Vector3 place = PlacementManagerPMGUI::GetScreenEdgePosition(
            edge, Transform(), origin, Bounds(), margin, !isOfScreen, type == PositionType::ScreenEdgeInside);
        return isOfScreen ? FromScreen(place) : place;
    };
    auto begin = [&](const Vector3& other) {
        return resolve(data.positionFromType, data.positionFrom, data.positionFromEdge, data.edgeMarginFrom,
                       other);
    };
    auto end = [&](const Vector3& other) {
        return resolve(data.positionToType, data.positionTo, data.positionToEdge, data.edgeMarginTo, other);
    };
    // As with scales, the end comes first here: a start of (0, -50, 0) relative to (10, 20, 0) is
    // (10, -30, 0).
    if (data.positionFromType == PositionType::RelativeVector) {
        Vector3 to = end({});
        return {begin(to), to};
    }
    Vector3 from = begin({});
    if (isEdge(data.positionFromType) && isEdge(data.positionToType)) { // along the edge that it came from
        Handle<SceneObject> parent = Object().Parent();
        // The lambdas hold origin by reference, so end() below measures from this new place. The
        // start is in the parent's space and has to go back to the world if origin is meant there.
        origin = isOfScreen && parent ? parent->Transform().ToWorld(from) : from;
    }
    return {from, end(from)};
}

Box VelkanAnimationPMGUI::Bounds() const {
    if (boundsObject) return boundsObject->Bounds();
    auto* rect = As<RectTransform>(&Transform());
    // Without a rectangle, a box without size at the object's place.
    return rect ? rect->Bounds() : Box{Transform().Position(), {}};
}

Vector3 VelkanAnimationPMGUI::FromScreen(const Vector3& world) const {
    Handle<SceneObject> parent = Object().Parent();
    return parent ? parent->Transform().ToLocal(world) : world;
}

bool VelkanAnimationPMGUI::IsTypeDefined(AnimationType type) const {
    // The type is the index, so the data have to stand in the order of the enumeration. An entry
    // that isn't used counts as missing.
    return std::size_t(type) < animationData.size() && animationData[std::size_t(type)].isUsed;
}

AnimationDataPMGUI* VelkanAnimationPMGUI::GetDataOfType(AnimationType type) {
    // Points into the vector; adding or removing entries can make it invalid.
    return IsTypeDefined(type) ? &animationData[std::size_t(type)] : nullptr;
}

Vector3 VelkanAnimationPMGUI::GetScaleTo() const {
    if (!IsTypeDefined(AnimationType::Scale)) return {1, 1, 1};
    // The plain declared value, even where the type makes it relative or ignores it.
    return animationData[std::size_t(AnimationType::Scale)].scaleTo;
}

} // namespace PM
