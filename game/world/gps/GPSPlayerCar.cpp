/*
 * Follows the player's vehicle through crossroad triggers and raises verdicts on lights and
 * blinkers when a passage ends. Trigger events fill a list of touched colliders; from it a passage
 * is opened with what held on entry, and on exit that is compared with the car's place, heading
 * and blinkers. Opening and closing also tell TrafficGPS whether the player is on a crossroad. The
 * frame checks end turns made between crossroads and, for a lone player, shorten the red light he
 * waits at.
 */
#include "game/world/gps/GPSPlayerCar.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/PlayerInput.h"
#include "game/controls/hud/SirenButton.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/world/gps/GPSConfig.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

#include <algorithm>

namespace TrafficSystem::GPS {

using namespace engine;

DESCRIBE(GPSPlayerCar) {
    c.Base<Component>();
}

namespace {

// A lane's crossing can be passed unchecked: none is simply passed over.
void ShortenRed(const Handle<TrafficCrossing>& crossing, CrossroadSide side) {
    if (crossing && crossing->GetLightState(side) == LightState::Red) crossing->ReduceRedLights();
}

bool PlaysAlone() {
    return Nembrio::Networking::offlineMode ||
           Lotmark::GameplaySettings::Current().GameplayType->Value() == Lotmark::GameplayType::SinglePlayer;
}

} // namespace

void GPSPlayerCar::OnCreated() {
    Handle<TrafficGPS> gps = TrafficGPS::Instance();
    vehicle = Get<Lotmark::CompoundVehicle>();
    car = Get<Lotmark::Car>();
    // It gives up before it subscribes to the vehicle's events. A missing Car is allowed: lights
    // are still judged then, blinkers aren't.
    if (!gps || !vehicle) return SetEnabled(false);
    crossroadLayerIndex = Layers::Find(gps->Config()->crossroadLayerName);
    ElapsedTime = Lotmark::SharedProperties::ElapsedTime();
    vehicle->VehicleTriggerEnter.Add(this, &GPSPlayerCar::HandlePartEntered);
    vehicle->VehicleTriggerExit.Add(this, &GPSPlayerCar::HandlePartLeft);
}

void GPSPlayerCar::OnStopRewind() {
    std::erase_if(crossings, [](const CrossroadEnterData& open) { return !open.trigger; }); // with its level
    // Passages whose trigger survives stay open, but raise no verdict when they end. They can
    // still cancel the blinkers.
    for (CrossroadEnterData& open : crossings) open.isDriven = false;
    turning = false;
    if (Handle<TrafficGPS> gps = TrafficGPS::Instance()) gps->SetPlayerOnCrossroad(false);
}

// Passages. One begins with the first collider of car and trailers, and ends with the last.

void GPSPlayerCar::HandlePartEntered(Handle<Lotmark::Vehicle>, Handle<SceneObject> trigger) {
    if (!trigger || trigger->Layer() != crossroadLayerIndex || !TrafficGPS::Instance()) return;
    // One entry for each collider inside. With car and trailer in it the trigger is listed twice,
    // so the second entry opens nothing and the first departure closes nothing.
    touched.push_back(trigger);
    if (std::ranges::count(touched, trigger) == 1) EnterCrossroadTrigger(trigger);
}

void GPSPlayerCar::HandlePartLeft(Handle<Lotmark::Vehicle>, Handle<SceneObject> trigger) {
    auto found = std::ranges::find(touched, trigger);
    if (found == touched.end()) return;
    touched.erase(found);
    if (std::ranges::count(touched, trigger) == 0 && TrafficGPS::Instance())
        ExitCrossroadTrigger(trigger, false);
}

bool GPSPlayerCar::Ignores(const Handle<TrafficCrossing>& crossing) const {
    // Neither light nor blinkers could be judged there.
    if (crossing && crossing->allwaysGreen && !crossing->checkForBlinkers) return true;
    if (crossings.empty()) return false;
    const Handle<TrafficCrossing>& open = crossings.front().crossing;
    // Of two overlapping triggers, one with a TrafficCrossing and one without, the later is
    // ignored if the crossing has skipWithCustom, whichever came first.
    return (!crossing && open && open->skipWithCustom) || (crossing && !open && crossing->skipWithCustom);
}

void GPSPlayerCar::EnterCrossroadTrigger(const Handle<SceneObject>& trigger) {
    Handle<TrafficCrossing> crossing = trigger->GetAbove<TrafficCrossing>();
    if (Ignores(crossing)) return;
    Vector3 heading = Transform().Forward();
    // Backwards along the heading lies the side the car comes from.
    CrossroadEnterData data{trigger,
                            crossing,
                            TrafficUtils::GetSide(trigger->Transform(), -heading),
                            {},
                            Blinkers(),
                            heading,
                            vehicle->HasDrivenInto(*trigger)};
    Handle<TrafficLineGroup> lane = TrafficGPS::Instance()->ClosestGroup();
    if (crossing && lane) {
        // The lane knows its side exactly, so it overrides the one estimated from the heading.
        if (lane->crossing == crossing) data.enterSide = lane->incomingSide;
        // Left empty for a crossing that is always green or when no lane is near, and then Judge
        // skips the light.
        if (!crossing->allwaysGreen)
            data.enteredOnRed = crossing->GetLightState(data.enterSide) == LightState::Red;
    }
    crossings.push_back(data);
    TrafficGPS::Instance()->SetPlayerOnCrossroad(true);
    // A new passage ends the older one, so at most one stays open. It is added first, so that the
    // GPS flag stays true throughout. If blinkers count at the new crossroad, they are left on, as
    // they may already be meant for it.
    if (crossings.size() > 1)
        ExitCrossroadTrigger(crossings.front().trigger, !crossing || crossing->checkForBlinkers);
}

// The trigger is taken by value, because the caller may pass the one inside the entry that is
// erased here. A trigger without an open passage, ignored or already superseded, only refreshes
// the flag.
void GPSPlayerCar::ExitCrossroadTrigger(Handle<SceneObject> trigger, bool autoRemove) {
    auto open = std::ranges::find(crossings, trigger, &CrossroadEnterData::trigger);
    if (open != crossings.end()) {
        CrossroadEnterData data = *open;
        crossings.erase(open);
        if (trigger) Judge(data, autoRemove);
    }
    TrafficGPS::Instance()->SetPlayerOnCrossroad(!crossings.empty());
}

void GPSPlayerCar::Judge(const CrossroadEnterData& data, bool autoRemove) {
    const engine::Transform& crossroad = data.trigger->Transform();
    Vector3 heading = Transform().Forward();
    CrossroadRules::Passage passage{
        data.enterSide, TrafficUtils::GetSide(crossroad, Transform().Position() - crossroad.Position()),
        TrafficUtils::GetSide(crossroad, heading), !data.crossing};
    // A playing siren suppresses the verdict on the light, but not the one on the blinkers.
    if (data.isDriven && data.enteredOnRed && !Steering::UI::SirenButton::IsPlaying()) {
        if (std::optional<bool> isRight = JudgeLight(passage, *data.enteredOnRed))
            CrossingJudged.Raise(*isRight, *data.enteredOnRed);
    }
    if (!car || (data.crossing && !data.crossing->checkForBlinkers)) return;
    // The cross product tells which way the car has turned: from (0, 0, 1) to (1, 0, 0) its y is
    // 1, to (-1, 0, 0) it is -1, and straight on it is 0.
    CrossroadRules::BlinkersVerdict verdict =
        JudgeBlinkers(passage, Cross(data.enterForward, heading).y, data.blinkers, Blinkers());
    if (data.isDriven && verdict.isRight) BlinkersJudged.Raise(*verdict.isRight);
    if (verdict.cancels && !autoRemove) CancelBlinkers();
}

// As the player means them: with reversed steering the two change places.
CrossroadRules::Blinkers GPSPlayerCar::Blinkers() const {
    if (!car) return {};
    CrossroadRules::Blinkers blinkers{car->LeftBlinkers->Value(), car->RightBlinkers->Value()};
    if (Steering::PlayerInput::Instance().ReverseSteering->Value()) std::swap(blinkers.left, blinkers.right);
    return blinkers;
}

// Needs a car; both callers make sure of it.
void GPSPlayerCar::CancelBlinkers() {
    car->LeftBlinkers->SetValue(false);
    car->RightBlinkers->SetValue(false);
}

// Between crossroads.

void GPSPlayerCar::OnFrame() {
    constexpr float settlingTime = 2; // seconds of a level
    float now = ElapsedTime->Value();
    if (Lotmark::PlayersCar::Vehicle() != vehicle || !TrafficGPS::Instance() || now < settlingTime) return;
    Handle<Lotmark::BaseGameRecorder> recorder = Lotmark::BaseGameRecorder::Instance();
    if (recorder && recorder->recorderState != Lotmark::RecorderState::Recording) return;
    if (car) CheckTurning(now);
    if (!PlaysAlone()) return;
    // After the clock has gone back, say from 90 to 30, the difference would stay negative and
    // hold up the checks until 90 was passed again.
    if (lastCheckTime > now) lastCheckTime = 0;
    CheckForCrossing(now);
    CheckForCrossingNoRaycast(now);
}

void GPSPlayerCar::CheckTurning(float now) {
    constexpr float leastSteering = 0.1f, straightFor = 0.2f /* seconds */, turnedCosine = 0.3f;
    bool isSteering = std::abs(car->CarController()->steering) > leastSteering;
    if (isSteering) startTurningTime = now;
    if (!turning) {
        turning = isSteering && Blinkers() != CrossroadRules::Blinkers();
        // Renewed in each frame until a turn begins, so it keeps the heading from the start of the
        // turn.
        startTurningForward = Transform().Forward();
    } else if (now - startTurningTime > straightFor && crossings.empty()) {
        turning = false;
        // A cosine of 0.3 is about 73 degrees: a right-angled turn gives 0 and cancels, a swerve
        // of 30 degrees gives 0.87 and doesn't. While a passage is open the turn isn't ended here,
        // and Judge decides.
        if (Dot(Transform().Forward(), startTurningForward) < turnedCosine) CancelBlinkers();
    }
}

void GPSPlayerCar::CheckForCrossing(float now) {
    constexpr float standing = 0.1f /* m/s */, every = 1 /* seconds */, sight = 20 /* metres */;
    // A negative index means that there is no crossroad layer to look for.
    if (vehicle->Velocity() >= standing || now - lastCheckTime <= every || crossroadLayerIndex < 0) return;
    lastCheckTime = now;
    Vector3 eye = Transform().Position() + Vector3::Up(), heading = Transform().Forward();
    RayHit hit;
    if (!Raycast(eye, heading, sight, {LayerMask::Of(crossroadLayerIndex), true}, hit)) return;
    if (Handle<TrafficCrossing> crossing = hit.collider->GetAbove<TrafficCrossing>())
        ShortenRed(crossing, crossing->GetSide(-heading));
}

void GPSPlayerCar::CheckForCrossingNoRaycast(float now) {
    constexpr float creeping = 0.2f /* m/s */, every = 1.5f /* seconds */;
    constexpr int lastPoints = 3;
    // The time is shared with CheckForCrossing, so a check by either delays the other.
    if (vehicle->Velocity() >= creeping || now - lastCheckTime <= every) return;
    lastCheckTime = now;
    TrafficGPS& gps = *TrafficGPS::Instance();
    Handle<TrafficLineGroup> lane = gps.ClosestGroup();
    if (gps.IsPlayerOnCrossroad() || !lane) return;
    // Near the end of the lane: of 10 points, those with an id from 7 on qualify.
    if (std::ssize(lane->points) - gps.ClosestPoint()->pointId <= lastPoints)
        ShortenRed(lane->crossing, lane->incomingSide);
}

} // namespace TrafficSystem::GPS
