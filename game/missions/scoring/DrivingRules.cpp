/*
 * Turns what happens to the player's car into penalties, and takes some back over time. Each rule
 * adds a subscription to listening when it is enabled; its handler then calls Penalize with an
 * amount worked out here, or DecreasePoints. Crash first sorts out the contacts that the player is
 * not to blame for. Speed is checked when the time value changes, the double line and the
 * regeneration at the host's updates. The vehicle is fetched again whenever it is needed, as there
 * may be none.
 */
#include "game/missions/scoring/DrivingRules.h"

#include "engine/base/Number.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Queries.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/roads/SpeedUnitSettings.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace Lotmark {

using namespace engine;

using TrafficSystem::SpeedUnitSettings;

DESCRIBE(CrashPoints) {
    c.Name("ComfortPoints.CrashPoints").Base<BasePoints>();
}
DESCRIBE(SpeedPoints) {
    c.Name("ComfortPoints.SpeedPoints").Base<BasePoints>();
}
DESCRIBE(DoubleLinePoints) {
    c.Name("ComfortPoints.DoubleLinePoints").Base<BasePoints>();
}
DESCRIBE(PedestrianHitPoints) {
    c.Name("ComfortPoints.PedestrianHitPoints").Base<BasePoints>();
}
DESCRIBE(PointsRegeneration) {
    c.Name("ComfortPoints.PointsRegeneration").Base<BasePoints>();
}

void CrashPoints::OnEnabled() {
    listening.push_back(GameplayEvents::VehicleLoaded.Add({this, &CrashPoints::FollowVehicle}));
    // The car may have been loaded before the rule was enabled, and then no event would announce
    // it.
    FollowVehicle();
}

void CrashPoints::FollowVehicle() {
    if (Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle())
        contacts = vehicle->VehicleCollision.Add({this, &CrashPoints::Crash});
}

namespace {

// Another player's push comes before his copy does, so the car that stood already moves when they touch.
bool WasRammedBy(const SceneObject& other) {
    constexpr double pushLasts = 1; // seconds
    const double since =
        Nembrio::Networking::timestamp() - Multiplayer::MultiplayerCarController::NetworkingCrashTime;
    // The absolute difference also accepts a push stamped slightly later than the present moment.
    return other.Tag() == "OtherPlayer" && std::abs(since) < pushLasts;
}

// Whether he has come towards a car of the traffic in its own lane.
bool MetOnWrongSide(const CompoundVehicle& vehicle, const SceneObject& other) {
    constexpr float headOn = -0.7f; // cosine
    const auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    if (other.Tag() != "Traffic" || !gps || !gps->IsPlayerDrivingUpstream()) return false;
    // The player must be driving forwards, and the two headings must differ by more than about 134
    // degrees, whose cosine is -0.7.
    return vehicle.mainPoweredVehicle->DrivingDirection() > 0 &&
           Dot(vehicle.Transform().Forward(), other.Transform().Forward()) < headOn;
}

// Who was run into from behind, from the side or on his own side of the road has done nothing.
bool WasRunInto(const CompoundVehicle& vehicle, const Contact& contact) {
    // Without a body or contact points there is nothing to compare, so the knock counts against
    // the player, as it does on the wrong side.
    if (!contact.body || contact.points.empty() || MetOnWrongSide(vehicle, *contact.object)) return false;
    const Vector3 towardsIt = -contact.points.front().normal;
    const float ahead = vehicle.mainPoweredVehicle->DrivingDirection(); // negative in reverse
    const float own = Dot(vehicle.Transform().Forward() * ahead, towardsIt);
    const float both = -Dot(contact.relativeVelocity, towardsIt);
    // An own share of 5 in a total of 12 leaves 7 to the other, so the player was run into. With
    // equal shares he still pays.
    return both - own > own; // the other one has brought more of it
}

// A nose that dips onto a kerb has hit nothing.
bool IsOfGround(const Contact& contact) {
    static const int ground = Layers::Find("Chanks");
    return contact.otherCollider && contact.otherCollider->Object().Layer() == ground;
}

bool IsUpright(const CompoundVehicle& vehicle) {
    // Leaning less than about 45 degrees. A car on its side or roof gets no exemption for touching
    // the ground.
    return vehicle.Transform().Up().y > 0.7f;
}

} // namespace

void CrashPoints::Crash(const Contact& contact) {
    constexpr float harmless = 1; // m/s
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (vehicle && IsOfGround(contact) && IsUpright(*vehicle)) return;
    float speed = vehicle ? vehicle->Velocity() : 0; // taken before the step, and so before the impact
    if (speed <= harmless || (contact.object && WasRammedBy(*contact.object))) return;
    bool hitsCar =
        contact.object && (contact.object->Tag() == "Traffic" || contact.object->Tag() == "OtherPlayer");
    // There is a vehicle here, for without one the speed is 0 and the method has already returned;
    // WasRunInto can thus be given a reference.
    if (hitsCar && (ResetCarPosition::IsVehicleHidden() || WasRunInto(*vehicle, contact))) return;
    // 10 m/s gives (10 - 60) / 5 + 25 = 15, 45 gives 25 and 70 gives 27. Anything but a car costs
    // half of that.
    float points = speed > 30 && speed < 60 ? 25 : (speed - 60) / 5 + 25;
    Penalize(hitsCar ? points : points / 2);
}

bool SpeedPoints::ReadParameters() {
    auto read = [this](const char* key, int& kmh) {
        std::optional<int> number = ParseInt(GetConfigurationByKey(key).value_or(""));
        if (!number) Nembrio::Log::ErrorFormat("The speed rule stays off: {0} is not a whole number", key);
        kmh = number.value_or(0);
        return number.has_value();
    };
    // The tolerance is read only after the limit has been read successfully; a failure of either
    // returns false.
    return read("DefaultSpeedLimit", defaultSpeedLimit) && read("SpeedTolerance", speedTolerance);
}

void SpeedPoints::OnEnabled() {
    listening.push_back(time->ValueChanged.Add({this, &SpeedPoints::CheckSpeed}));
}

void SpeedPoints::CheckSpeed(float) {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // The tolerance applies near a lane only: with a limit of 50 and a tolerance of 5, 55 is still
    // free there, while away from all lanes anything above the default costs points.
    const int tolerance = LimitOfLane() ? speedTolerance : 0;
    if (vehicle && vehicle->Velocity() * Kordyn::kmhPerMetreASecond > float(SpeedLimit() + tolerance))
        DecreasePoints();
}

std::optional<int> SpeedPoints::LimitOfLane() {
    constexpr float openGround = 50; // metres from the lane
    const Handle<CompoundVehicle>& vehicle = PlayersCar::Vehicle();
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    auto lane = gps ? gps->ClosestGroup() : nullptr;
    if (!lane || !vehicle) return std::nullopt;
    const float distance = Distance(vehicle->Transform().Position(), gps->ClosestPoint()->Position());
    // From 50 metres on the lane no longer counts, and SpeedLimit falls back to the default.
    return distance < openGround ? std::optional(int(lane->maxAllowedSpeed)) : std::nullopt;
}

MessageBase::Strings SpeedPoints::FaultDetails() const {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    const float kmh = vehicle ? vehicle->Velocity() * Kordyn::kmhPerMetreASecond : 0;
    return {std::to_string(SpeedUnitSettings::InPlayersUnit(kmh)),
            std::to_string(SpeedUnitSettings::LimitInPlayersUnit(SpeedLimit()))};
}

void DoubleLinePoints::OnEnabled() {
    lines = LayerMask::Of({"DoubleLine"});
    listening.push_back(Core::TarselHost()->Update.Add({this, &DoubleLinePoints::CheckLine}));
}

void DoubleLinePoints::CheckLine() {
    constexpr int checkInterval = 3;          // frames between two rays
    constexpr float reach = 1, height = 0.5f; // metres; the car's origin lies on the ground
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Frames without a vehicle are not counted. The calls that find 0, 1 and 2 return and the one
    // that finds 3 goes on, so one frame in four casts a ray.
    if (!vehicle || framesSinceCheck++ < checkInterval) return;
    framesSinceCheck = 0;
    const Transform& car = vehicle->Transform();
    RayHit hit;
    // The ray goes to the right only, so it meets the line when the car's middle is to the left of
    // it by no more than a metre.
    if (Raycast(car.Position() + car.Up() * height, car.Right(), reach, {lines, true}, hit)) DecreasePoints();
}

void PedestrianHitPoints::OnEnabled() {
    listening.push_back(RagdollNavMeshAgent::OnPlayerHit.Add({this, [this] { DecreasePoints(); }}));
}

void PointsRegeneration::OnEnabled() {
    currentTime = 0;
    listening.push_back(Core::TarselHost()->Update.Add({this, &PointsRegeneration::Regenerate}));
}

void PointsRegeneration::Regenerate() {
    if (Moment::isCarPaused) return;
    currentTime += FrameTime();
    if (currentTime < config->regenerationTime) return;
    // Time beyond the interval is dropped, and the wait starts anew even when there is nothing to
    // take back.
    currentTime = 0;
    // A negative penalty gives points back, but no more than there are: a base of 5 against a
    // total of 3 gives back 3.
    if (TotalNegativePoints() > 0) Penalize(-std::min(BasePenaltyValue(), float(TotalNegativePoints())));
}

} // namespace Lotmark
