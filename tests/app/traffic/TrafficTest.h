/*
 * Gives traffic tests a running town in which they choose how many cars there are, find lanes by
 * their properties, hold the lights and put single cars onto fixed routes. The car limit and the
 * clock of the crossings are static and so outlast a fixture: the clock is reset in the
 * destructor, the limit stays until it is set again. Most helpers reach the traffic manager
 * through Road(), so the town must have been loaded before they are called.
 */
#pragma once

#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficRouteContainer.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficManager.h"
#include "tests/app/flow/FlowTest.h"

namespace TrafficSystem {

// The open world, with its traffic or with cars that the test puts onto the lanes.
class TrafficTest : public Lotmark::FlowTest {
protected:
    using TrafficCar = engine::Handle<TrafficCarBehaviour>;
    using Lane = engine::Handle<TrafficLineGroup>;
    // The value is handed to SpawnTrafficBehaviour as it stands, so the order matters.
    enum Variant { Hatch, Saloon, Coupe, Van, Pickup };

    // The limit is set again once the core is up, and the configured tiers are cut down to that
    // one, so whichever is picked from the list has it.
    TrafficTest() {
        // The start screen sets a tier: this one.
        subscriptions.push_back(Core::InitializationSucceeded.Add([] {
            AllowCars(allowedCars);
            Performance::PerformanceModule& module = Performance::PerformanceModule::Current();
            module.Config()->tiers = {*module.currentTier};
        }));
    }
    // The clock is static, and a light held by one test would otherwise stay held in the next.
    ~TrafficTest() override { TrafficCrossing::roomClock = nullptr; }

    static void AllowCars(int count) {
        allowedCars = count;
        // emplace() makes a new tier, so settings changed in the old one are lost.
        Performance::PerformanceModule::Current().currentTier.emplace().maxTrafficCars = count;
    }
    inline static int allowedCars = 25;
    static TrafficManager& Road() { return TrafficManager::Instance(); }
    static std::vector<TrafficCar> Cars() { return engine::scenes.FindAll<TrafficCarBehaviour>(); }
    void DriveOffAlone() {
        DriveOff();
        Road().Deactivate();
    }
    // In a town without traffic.
    void Take(const std::string& vehicle) {
        Lotmark::Gameplay::RentCarTimer::Instance().Prolong(3600); // or the rental is over at once
        Lotmark::Garage::GarageModule::Config()->SetLastSelectedVehicle(vehicle);
        Loader().ReloadVehicle();
        WaitForLevel();
        Road().Deactivate();
        player.Wait(1);
    }

    // The first kerb lane that fits.
    static Lane FindLane(const std::function<bool(TrafficLineGroup&)>& fits) {
        for (const Lane& lane : Road().TrafficLineGroups()) {
            if (lane->groupType == 0 && fits(*lane)) return lane;
        }
        // Throwing here spares the callers a check for null.
        throw std::runtime_error("the town has no such lane");
    }
    // A long one that ends at lights.
    static Lane LaneToLights(float limit) {
        // The limit is compared exactly, so it must be a value that the lanes really have. The
        // lane must also lead straight on, which gives a test somewhere to drive to.
        return FindLane([=](TrafficLineGroup& lane) {
            return lane.maxAllowedSpeed == limit && lane.points.size() > 10 && !lane.crossing->allwaysGreen &&
                   LaneAfter(lane, Direction::Straight);
        });
    }
    // Takes the first connection with that turn, and gives null if there is none.
    static Lane LaneAfter(TrafficLineGroup& lane, Direction turn) {
        auto way = std::ranges::find(lane.nextGroups, turn, &GroupConnection::direction);
        return way == lane.nextGroups.end() ? nullptr : (*way)->group;
    }
    // Until the next call, for all crossroads.
    void HoldLight(const Lane& lane, LightState state) {
        // At 5 s the sides with even numbers have green, at 22 s those with odd ones. Green for
        // side 3 compares false with true and gives 22. A state other than Green picks the time at
        // which the other sides have it.
        double seconds = (int(lane->incomingSide) % 2 == 0) == (state == LightState::Green) ? 5 : 22;
        // A clock that returns the same second each time keeps the lights where they are. The step
        // then lets a frame run with it.
        TrafficCrossing::roomClock = [seconds] { return seconds; };
        player.Step();
    }

    // It keeps to these lanes, and stays at their end.
    static TrafficCar Put(const std::vector<Lane>& lanes, int pointId, Variant variant = Saloon,
                          RoadEndAction end = RoadEndAction::Stay) {
        engine::Ref<TrafficRoute> route =
            Road().routeContainer->routes.emplace_back(engine::Make<TrafficRoute>());
        route->groups = lanes;
        route->routeType = RouteType::Predefined;
        route->roadEndAction = end;
        auto point = engine::Make<SpawnPoint>();
        point->pointId = pointId;
        // The index of the route added above, so it has to be read after the emplace_back.
        point->routeId = int(Road().routeContainer->routes.size()) - 1;
        return engine::As<TrafficCarBehaviour>(Road().SpawnTrafficBehaviour(variant, point));
    }
    static void StandAt(std::string_view spot) {
        const engine::Transform& place = Lotmark::Places::Find(spot)->Transform();
        Car()->PlaceAt(place.Position(), place.Rotation());
    }
    // `offset` and `turn` are in the axes of the lane's point.
    static void StandAt(const TrafficPointData& point, const engine::Vector3& offset = {}, float turn = 0) {
        auto heading = engine::Quaternion::Euler(point.cachedGlobalRotation);
        // The turn is multiplied on the right, so it applies in the point's own axes; an offset of
        // {0, 0, -10} stands him 10 m behind the point.
        Car()->PlaceAt(point.Position() + heading * offset, heading * engine::Quaternion::Euler(0, turn, 0));
    }
    // Replaces the whole velocity, sideways and falling motion included; 36 km/h become 10 m/s.
    static void Push(float kmh) { Car()->Body()->SetVelocity(Car()->Transform().Forward() * (kmh / 3.6f)); }
    // Metres from its nose to the stop line; negative beyond it.
    static float BeforeLine(const TrafficCarBehaviour& car, const TrafficLineGroup& lane) {
        const engine::BoxCollider& box = *car.Get<engine::BoxCollider>();
        float ahead = engine::Dot(lane.points.back()->Position() - car.Position(), car.Transform().Forward());
        return ahead - box.Centre().z - box.Size().z / 2 - 5;
    }
};

} // namespace TrafficSystem
