/*
 * Poses the wheels of a traffic car and switches its brake lamps and blinkers each frame, from the
 * state that TrafficCarBehaviour holds. OnCreated hands the materials of the body on to the
 * simpler bodies, so that an intensity set in Light shows on whichever of them is drawn. OnFrame
 * first rolls the wheels by the distance covered if the first wheel collider is disabled, then
 * places them from the colliders if the car is in view, and works the lamps last.
 */
#include "game/world/traffic/TrafficCarVisualUpdate.h"

#include "engine/physics/RoadWheel.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarBody.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficCarVisualUpdate) {
    c.Base<Component>().FIELD(rendrer).FIELD(simplerBodies).FIELD(wheelTransforms);
    c.FIELD(stopIndex).FIELD(leftIndex).FIELD(rightIndex);
}

namespace {

constexpr float blinkTime = 0.5f;     // seconds of one phase
constexpr float stopLightTime = 0.5f; // the least between two changes
constexpr float brakePulseGap = 0.3f; // a car brakes in pulses, between which its lights stay on

} // namespace

void TrafficCarVisualUpdate::OnCreated() {
    car = Get<TrafficCarBehaviour>();
    own = rendrer->OwnMaterials();
    // A simpler body takes only as many materials as it has slots, counted from the front. With
    // two slots it gets materials 0 and 1, and so none of the blinkers at the default indices 2
    // and 3.
    for (const Handle<Renderer>& simpler : simplerBodies) {
        std::size_t count = std::min(own.size(), simpler->SharedMaterials().size());
        simpler->SetMaterials({own.begin(), own.begin() + std::ptrdiff_t(count)});
    }
}

void TrafficCarVisualUpdate::OnFrame() {
    Vector3 position = Transform().Position();
    // On the first frame lastPosition is empty and value_or gives the present position, so the way
    // is zero and the wheels do not spin by the distance from the origin.
    Vector3 way = position - std::exchange(lastPosition, position).value_or(position);
    if (!car->wheelColliders.empty() && !car->wheelColliders[0]->IsEnabled()) TurnWheelsByMotion(way);
    if (car->CarBody() && car->CarBody()->isInView) UpdateWheels();
    UpdateLights();
}

void TrafficCarVisualUpdate::UpdateWheels() {
    for (std::size_t i = 0; i < std::min(wheelTransforms.size(), car->wheelColliders.size()); ++i) {
        const RoadWheel& wheel = *car->wheelColliders[i];
        // Only the position is set for a disabled wheel, which keeps the rotation that
        // TurnWheelsByMotion gave it earlier in the frame.
        if (!wheel.IsEnabled()) {
            // The springs are as they are at rest, half pressed.
            wheelTransforms[i]->SetPosition(
                wheel.Transform().ToWorld({0, -wheel.SuspensionDistance() / 2, 0}));
            continue;
        }
        Vector3 position;
        Quaternion rotation;
        wheel.WorldPose(position, rotation);
        wheelTransforms[i]->SetPose(position, rotation);
    }
}

// For a car that something else moves, such as the player who controls it in a room.
void TrafficCarVisualUpdate::TurnWheelsByMotion(const Vector3& way) {
    float metres = way.Length();
    if (metres == 0) return;
    Vector3 forward = Transform().Forward();
    float sense = Dot(forward, way) > 0 ? 1 : -1;
    // Distance over radius is the angle in radians: 0.3 m forward on a wheel of 0.3 m radius gives
    // 1, or about 57 degrees.
    for (std::size_t i = 0; i < std::min(wheelTransforms.size(), car->wheelColliders.size()); ++i)
        wheelTransforms[i]->Turn({ToDegrees(sense * metres / car->wheelColliders[i]->Radius()), 0, 0});
    if (metres <= 0.01f) return;
    // Forward is flipped when the car backs up, so that driving straight back gives 0 degrees and
    // not 180.
    float angle = std::clamp(SignedAngle(forward * sense, way, Vector3::Up()), -50.0f, 50.0f);
    // The angle closes in on its target by a share of the rest: a frame of 0.02 s covers a tenth
    // of it.
    lastFrontWheelAngle = LerpAngle(lastFrontWheelAngle, angle, FrameTime() * 5);
    for (std::size_t i = 0; i < std::min<std::size_t>(wheelTransforms.size(), 2); ++i)
        wheelTransforms[i]->Object().Parent()->Transform().SetLocalAngles(SpaceAxis::Y, lastFrontWheelAngle);
}

void TrafficCarVisualUpdate::UpdateLights() {
    currentBlinkTime += FrameTime();
    if (currentBlinkTime >= blinkTime) BeginBlinkPhase();
    Light(leftIndex, crashBlinkEnabled || (blinkEnabled && car->dir == Direction::Left));
    Light(rightIndex, crashBlinkEnabled || (blinkEnabled && car->dir == Direction::Right));

    sinceBraked = car->WheelBraking() ? 0 : sinceBraked + FrameTime();
    bool isBraking = car->CurrentVelocity() > 0.5f && (car->Braking || sinceBraked < brakePulseGap);
    sinceStopChanged += FrameTime();
    // A change that comes too early is put off, not lost, because stopEnabled still differs from
    // isBraking on the next frame.
    if (isBraking == stopEnabled || sinceStopChanged <= stopLightTime) return;
    sinceStopChanged = 0;
    Light(stopIndex, stopEnabled = isBraking);
}

// Each flag can only become true if it was false, which makes the lamps alternate between lit and
// dark phases. The crash blink is settled first because it suppresses the turn signal. Subtracting
// blinkTime keeps the remainder: 0.52 s leaves 0.02 s for the next phase.
void TrafficCarVisualUpdate::BeginBlinkPhase() {
    currentBlinkTime -= blinkTime;
    bool isAsked = std::exchange(car->CarBlink, false);
    crashBlinkEnabled = !crashBlinkEnabled && (car->Crashed || isAsked);
    bool isTurning = car->dir == Direction::Left || car->dir == Direction::Right;
    blinkEnabled = !blinkEnabled && !crashBlinkEnabled && isTurning && !car->Crashed;
}

void TrafficCarVisualUpdate::Light(int index, bool isOn) {
    static const PropertyId intensityId = PropertyId::Of("_Intensity");
    // A negative index turns into a huge unsigned number, so this one comparison rejects it
    // together with indices past the end.
    if (std::size_t(index) < own.size()) own[std::size_t(index)]->Set(intensityId, isOn ? 3.0f : 0.0f);
}

} // namespace TrafficSystem
