/*
 * Puts the player's car back where it can drive, on request or after a fall through the ground. A
 * request tries a rewind if the car tows something, then a place on a road nearby, and at last
 * sets it upright where it is. Each way remembers the crash rule, hides the car, moves it, and has
 * a routine show it again after invulnerabilityTime. originalCrashSettings holds the rule in the
 * meantime, and ShowVehicle uses it up, so the rule has to be remembered before the car is hidden.
 */
#include "game/missions/zones/ResetCarPosition.h"

#include "engine/base/Clock.h"
#include "engine/physics/Queries.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/PlayerInput.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/finish/FinishConditionElement.h"
#include "game/missions/finish/GameFinishController.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/scoring/ComfortPointsTrigger.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/roads/VehicleRoom.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ResetCarPosition) {
    c.Base<Component>().FIELD(searchingDistance).FIELD(offset);
    c.Method("ResetToNearestTrafficPoint",
             static_cast<void (ResetCarPosition::*)()>(&ResetCarPosition::ResetToNearestTrafficPoint));
}

namespace {

constexpr float towingRewindDistance = 30; // metres that a vehicle which tows is rewound
constexpr float stillStuckDistance = 3;    // metres; a rewind that gains less has not helped
constexpr float rewindStep = 2;            // seconds
// Together with rewindStep this limits a rewind to 20 seconds.
constexpr int mostRewindSteps = 10;
constexpr float slow = 10 / Kordyn::kmhPerMetreASecond; // m/s; or it would be the better brake
constexpr float leastRecordedTime = 4;                  // seconds
constexpr float groundProbe = 2; // metres above a wheel in which a road counts as the one it belongs on

void AskToStop() {
    auto message = Make<MessageBase>();
    message->SetText("reset.stopFirst");
    if (auto messages = MessagesWindow::Init()) messages->DisplayMessageForced("UITextPopup", message);
}

Handle<CompoundVehicle> VehicleToReset() {
    return PlayersCar::Vehicle();
}

// That of a tow hook is inactive while nothing is hooked.
bool TowsSomething(const CompoundVehicle& vehicle) {
    return std::ranges::any_of(vehicle.Trailers(),
                               [](const auto& trailer) { return trailer && trailer->IsActive(); });
}

bool IsOverturned(const CompoundVehicle& vehicle) {
    return std::ranges::any_of(vehicle.vehicles, [](const Handle<Vehicle>& part) {
        // An Up().y of 0.7 is a tilt of about 45 degrees. One active part beyond that is enough,
        // so a trailer on its side counts too.
        return part && part->IsActive() && part->Transform().Up().y < 0.7f;
    });
}

std::vector<Handle<Kordyn::Wheel>> WheelsOf(const Vehicle& vehicle) {
    // The search starts at the parent, if there is one, so that wheels beside the vehicle's own
    // object are found too.
    const SceneObject& whole = vehicle.Object().Parent() ? *vehicle.Object().Parent() : vehicle.Object();
    return whole.GetAllBelow<Kordyn::Wheel>();
}

// Metres by which the ground lies above the foot of a wheel. None where there is no ground close to it.
std::optional<float> DepthOf(const Handle<Kordyn::Wheel>& wheel) {
    constexpr float below = 0.1f; // metres
    const QueryFilter ground = {.layers = LayerMask::Of({"Chanks"}), .triggers = false};
    // The foot is where the wheel would touch the ground with its suspension travel used in full.
    const Vector3 foot =
        wheel->Transform().Position() - Vector3::Up() * (wheel->suspensionTravel + wheel->radius);
    RayHit hit;
    // The ray starts 2 metres above the foot and ends 0.1 below it. Ground 0.3 above the foot
    // gives 0.3, ground 0.05 below gives -0.05, and ground further down gives none.
    const bool isFound =
        Raycast(foot + Vector3::Up() * groundProbe, -Vector3::Up(), groundProbe + below, ground, hit);
    return isFound ? std::optional(hit.point.y - foot.y) : std::nullopt;
}

float DepthOfWheels(const CompoundVehicle& vehicle) {
    // The deepest wheel decides: depths of 0.1 and 0.3 give 0.3. Starting at 0 keeps wheels that
    // hang above the ground from giving a negative result.
    float depth = 0;
    for (const auto& wheel : WheelsOf(vehicle)) depth = std::max(depth, DepthOf(wheel).value_or(0));
    return depth;
}

// Rather than in the middle of a fall, or with its cab over an edge.
bool StandsOnGround(const Vehicle& vehicle) {
    // A single wheel without ground close to it is enough for a no. A vehicle without wheels
    // counts as standing.
    return std::ranges::all_of(WheelsOf(vehicle),
                               [](const auto& wheel) { return DepthOf(wheel).has_value(); });
}

void StopDead(const Vehicle& vehicle) {
    const SceneObject& whole = vehicle.Object().Parent() ? *vehicle.Object().Parent() : vehicle.Object();
    // Bodies, wheels and the Tempomat each hold a speed of their own, so all three have to be
    // cleared.
    for (const Handle<RigidBody>& body : whole.GetAllBelow<RigidBody>()) body->SetVelocity({});
    for (const Handle<Kordyn::Wheel>& wheel : WheelsOf(vehicle)) wheel->ComeToRest();
    Kordyn::DrivingProperties::Tempomat()->SetValue(false);
}

void ShowNewPlace(const Vehicle& vehicle) {
    if (const auto& camera = PlayersCar::Camera()) camera->LookAhead();
    if (auto shared = vehicle.Get<Multiplayer::MultiplayerCarController>()) shared->AnnouncePlace();
}

// On its roof the nose still points the right way; standing on its nose, the roof does.
Quaternion UprightHeading(const Transform& car) {
    Vector3 ahead = ProjectOnPlane(car.Forward(), Vector3::Up());
    // A length under 0.1 means that the nose points within about 6 degrees of straight up or down,
    // where its direction on the ground says little.
    if (ahead.Length() < 0.1f) ahead = ProjectOnPlane(car.Up(), Vector3::Up());
    return Quaternion::LookRotation(ahead);
}

// Its origin lies under its floor, so an overturned vehicle has it in the air.
Vector3 GroundUnder(const CompoundVehicle& vehicle) {
    constexpr float reach = 6; // metres
    const QueryFilter filter = {.layers = LayerMask::Of({"Chanks", "Default"}), .triggers = false};
    Vector3 place = vehicle.Transform().Position();
    RayHit hit;
    // The ray starts 1 metre above the origin, so it finds ground down to 5 metres below it.
    // Otherwise the place stays as it is.
    return Raycast(place + Vector3::Up(), -Vector3::Up(), reach, filter, hit) ? hit.point : place;
}

// To where he is going in a mission. None where traffic or arrows show which way the road leads.
Vector3 WayToGate(const CompoundVehicle& vehicle) {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    if (Moment::isOpenWorld || !mission || mission->localTrafficEnabled) return {};
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    auto goals = GameFinishMonitor::GameFinishController::Instance();
    auto next = goals ? goals->NextElement() : nullptr;
    const bool isLed = gps && gps->CurrentTarget();
    // A zero vector means that no direction is preferred. That is also the answer when the GPS
    // already has a target.
    return next && !isLed ? next->Transform().Position() - vehicle.Transform().Position() : Vector3();
}

} // namespace

void ResetCarPosition::OnCreated() {
    instance = this;
    if (Ref<ComfortPointsConfig> config = ComfortPointsConfig::Get())
        invulnerabilityTime = config->invulnerabilityTime;
    GameplayEvents::LevelWillUnload.Add(this, &ResetCarPosition::EndGraceTime);
}

void ResetCarPosition::OnDestroyed() {
    // The routine runs on a host outside this component, so it would go on after the component is
    // gone unless it is stopped.
    showing.Stop();
    originalCrashSettings.reset();
}

// What is remembered belongs to this level.
void ResetCarPosition::EndGraceTime() {
    showing.Stop();
    // The car is shown at once instead of after the wait, so a hidden state and its remembered
    // rule do not pass into the next level.
    ShowVehicle();
}

bool ResetCarPosition::IsInTheAir() {
    Handle<CompoundVehicle> vehicle = VehicleToReset();
    Handle<Kordyn::CarDynamics> car = vehicle ? vehicle->Get<Kordyn::CarDynamics>() : nullptr;
    // Without a vehicle or its CarDynamics the answer is no.
    return car && !car->AllWheelsOnGround();
}

void ResetCarPosition::OnFrame() {
    constexpr double interval = 0.5; // seconds
    // The look for lost ground casts a long ray, so twice a second has to do.
    if (GameTime() < nextLook) return;
    nextLook = GameTime() + interval;
    if (Handle<CompoundVehicle> vehicle = VehicleToReset();
        vehicle && vehicle->Body() && !vehicle->Body()->IsKinematic())
        BringBackFromBelow(*vehicle);
}

void ResetCarPosition::BringBackFromBelow(CompoundVehicle& vehicle) {
    constexpr float lost = 20, reach = 1000; // metres
    const QueryFilter ground = {.layers = LayerMask::Of({"Chanks", "Default"}), .triggers = false};
    const Vector3 place = vehicle.Body()->Position();
    RayHit hit;
    if (Raycast(place + Vector3::Up(), -Vector3::Up(), reach, ground, hit)) {
        // While there is ground below, its height is kept for the moment when there is none.
        solid = hit.point;
        return;
    }
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    // The car's own height is that of the fall. The last solid height lets the search for a lane
    // start on the level he came from.
    Vector3 above{place.x, solid.value_or(place).y, place.z}; // where he has come through
    auto lane = gps ? gps->FindClosestGPSPoint(above, reach) : nullptr;
    float street = lane ? lane->cachedGlobalPosition.y : above.y;
    // With the street at 12, a car at -5 is 17 metres below and is left to fall, while one at -9
    // is 21 below and is brought back. With neither a lane nor earlier ground the height is
    // compared with itself, and nothing happens.
    if (place.y > street - lost) return;
    // Without a lane he returns to the last solid ground, facing as before.
    VehicleRoom::Spot spot{solid.value_or(place), UprightHeading(vehicle.Transform())};
    if (lane) {
        const VehicleRoom room(vehicle);
        const Quaternion heading = Quaternion::Euler(lane->cachedGlobalRotation);
        spot = room.ClearOfTraffic(room.OnGround({lane->Position(), heading}));
    }
    ResetToPosition(spot.position + offset, spot.heading);
}

void ResetCarPosition::ResetToNearestTrafficPoint() {
    Handle<CompoundVehicle> vehicle = VehicleToReset();
    bool isLocked = !Steering::PlayerInput::Instance().UseRemote() ||
                    OrbitingFollowCamera::EndGameAnimation::IsAnyPlaying();
    if (!vehicle || isLocked) return;
    // The body's speed, because right after a pause, whose menu has a button for this, the car's is still 0.
    if (!Moment::isOpenWorld && vehicle->Body()->Velocity().Length() > slow) return AskToStop();
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // A chase may forbid the reset. It is asked before anything is moved or hidden.
    if (auto chase = mission ? MissionFacts::Chase(*mission) : nullptr; chase && !chase->AllowsReset())
        return;
    if (ResetToNearestTrafficPoint(searchingDistance, WayToGate(*vehicle))) return;
    // Without a place on a road in range, the car is set upright on the ground below it.
    ResetToPosition(GroundUnder(*vehicle) + offset, UprightHeading(vehicle->Transform()));
}

bool ResetCarPosition::ResetToNearestTrafficPoint(float range, const Vector3& way) {
    Handle<CompoundVehicle> vehicle = VehicleToReset();
    if (!vehicle) return false;
    // A rewind that does not free the car is not undone, so the search below starts from the place
    // where it ended.
    if (TowsSomething(*vehicle) && IsFreedByRewind(*vehicle)) return true;

    const VehicleRoom room(*vehicle);
    const auto onRoad = room.FindOnRoad(vehicle->Transform().Position(), range, way);
    if (!onRoad) return false;
    // The place found on the road may be taken by other cars, so it is shifted clear of them
    // before the car is moved.
    const VehicleRoom::Spot spot = room.ClearOfTraffic(*onRoad);
    ResetToPosition(spot.position + Offset(), spot.heading);
    return true;
}

bool ResetCarPosition::IsFreedByRewind(CompoundVehicle& vehicle) {
    if (!BaseGameRecorder::Instance()) return false;
    Vector3 stuck = vehicle.Body()->Position();
    RewindInsteadOfReset(vehicle, towingRewindDistance);
    // A gain of 2 metres counts as still stuck, as does any gain that leaves a part overturned.
    return Distance(stuck, vehicle.Body()->Position()) >= stillStuckDistance && !IsOverturned(vehicle);
}

void ResetCarPosition::RewindInsteadOfReset(Vehicle& vehicle, float minimalPositionOffset) {
    RememberCrashRule();
    GameplayCommands::SetVisibilityAndCollision(false);
    // The return is scheduled before the checks below, so the car is shown again even if there is
    // nothing to rewind.
    ShowVehicleLater();
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    if (!recorder || !vehicle.Body()) return;

    RigidBody& body = *vehicle.Body();
    const Vector3 start = body.Position();
    // The time is noted before the first step, because each step turns the recorder's clock back.
    const float now = recorder->ElapsedTime();
    const bool wasRecording = recorder->recorderState == RecorderState::Recording;
    for (int step = 0; step < mostRewindSteps && recorder->ElapsedTime() > leastRecordedTime; ++step) {
        // At a steady 12 m/s one step gives 24 metres and the second 48, which is over 30, so it
        // stops there if all wheels have ground. Otherwise it goes further back, until the steps
        // or the recorded time run out.
        if (Distance(start, body.Position()) >= minimalPositionOffset && StandsOnGround(vehicle)) break;
        recorder->ImmediatelyGoBackInTime(rewindStep);
    }
    // The car is to stand at its new place, whatever speed it had there at the time.
    StopDead(vehicle);
    if (Moment::isJointMission) SharedProperties::ElapsedTime()->SetValue(now); // the others race on
    // Recording goes on only if it was running before, so a reset does not start one by itself.
    if (wasRecording) recorder->StartRecording();
    ShowNewPlace(vehicle);
}

void ResetCarPosition::ResetToPosition(const Vector3& position, const Quaternion& rotation) {
    HideAndMoveVehicle(position, rotation);
    ShowVehicleLater();
}

void ResetCarPosition::HideAndMoveVehicle(const Vector3& position, const Quaternion& rotation) {
    // This has to come first, because the next call reads originalCrashSettings.
    RememberCrashRule();
    // In a mission only knocks by other cars are spared: see CrashPoints.
    GameplayCommands::SetVisibilityAndCollision(false, Moment::PlaysAlone() && *originalCrashSettings);
    Handle<CompoundVehicle> vehicle = VehicleToReset();
    if (!vehicle) return;
    vehicle->PlaceAt(position, rotation);
    // The depth can be measured only once the car stands at its new place. If the deepest wheel is
    // 0.2 metres in the ground, the whole car is placed again 0.2 higher.
    if (float depth = DepthOfWheels(*vehicle); depth > 0)
        vehicle->PlaceAt(position + Vector3::Up() * depth, rotation);
    if (auto guided = vehicle->Get<TrafficSystem::GPS::GPSPlayerCar>()) guided->OnStopRewind(); // routes anew
    ShowNewPlace(*vehicle);
}

// Hiding switches the rule off, so only a vehicle that is shown knows how it was.
void ResetCarPosition::RememberCrashRule() {
    if (!IsVehicleHidden()) originalCrashSettings = CrashPoints::Instance().Enabled();
}

void ResetCarPosition::ShowVehicleLater() {
    // A second reset during the wait starts it anew; otherwise the first routine would show the
    // car too early.
    showing.Stop();
    showing = Core::TarselHost()->StartRoutine(WaitAndShow());
}

Routine ResetCarPosition::WaitAndShow() {
    co_await Seconds(invulnerabilityTime);
    ShowVehicle();
}

void ResetCarPosition::ShowVehicle() {
    // Taking the rule out also marks the reset as finished, so a second call finds nothing and
    // leaves the car's state alone.
    std::optional<bool> crashRule = std::exchange(originalCrashSettings, std::nullopt);
    if (!crashRule) return;
    // A zone has rules of its own, which those from before the reset must not replace.
    if (ComfortPointsTrigger::IsInsideAnyTrigger()) return GameplayCommands::SetVisibilityAndCollision(true);
    GameplayCommands::SetVisibilityAndCollision(true, *crashRule);
}

} // namespace Lotmark
