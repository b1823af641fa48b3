#pragma once

#include "engine/scene/Frame.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/map/GPSTargetNavigation.h"
#include "game/world/map/worldmap/MapWindow.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/TrafficManager.h"
#include "tests/app/flow/FlowTest.h"
#include "tests/support/player/Driver.h"

namespace Lotmark {

// The open world without traffic, and a car that a test can also move by hand.
class GpsTest : public FlowTest {
protected:
    using Lane = engine::Handle<TrafficSystem::TrafficLineGroup>;
    using Line = std::vector<engine::Vector3>;

    static TrafficSystem::GPS::TrafficGPS& Gps() { return *TrafficSystem::GPS::TrafficGPS::Instance(); }
    static GPS::GPSManager& Manager() { return *GPS::GPSManager::Instance(); }
    static MapWindow& Map() { return *Core::UI()->GetWindow<MapWindow>(); }
    static const std::vector<Lane>& Lanes() {
        return TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::GPS);
    }
    static NavigationPoint& Landmark(std::string_view name) {
        for (const auto& point : engine::scenes.FindAll<NavigationPoint>()) {
            if (point->Object().Name() == name) return *point;
        }
        throw std::logic_error("no landmark " + std::string(name));
    }

    void DriveOff() {
        FlowTest::DriveOff();
        Manager().Deactivate(); // it led to the first mission
        TrafficSystem::TrafficManager::Instance().Deactivate();
    }
    void PutCar(const engine::Vector3& position, const engine::Vector3& ahead) {
        Car()->PlaceAt(position, engine::Quaternion::LookRotation(ahead));
        Car()->Get<TrafficSystem::GPS::GPSPlayerCar>()->OnStopRewind();
        player.Step(3);
    }
    void PutCar(std::string_view spot) { PutCar(PlaceOf(spot), Places::Find(spot)->Transform().Forward()); }
    void ChangeCar(const std::string& id) {
        Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
        Gameplay::RentCarTimer::Instance().Prolong(3600); // or the end of the rental holds the car
        GameplayState::Instance()->SetMissionCarType(id);
        Loader().ReloadVehicle();
        player.WaitUntil("the new car", [&] { return Car() && Car()->VehicleID() == id; });
        player.Wait(0.5);
    }
    // Moves the car towards a place for one frame. True once it is there.
    static bool SlideTowards(const engine::Vector3& place, float kmh, double frameTime = Player::frameTime) {
        engine::Vector3 from = Car()->Transform().Position(), way = place - from;
        float step = kmh / 3.6f * float(frameTime);
        if (way.Length() < step) return true;
        Car()->PlaceAt(from + way.Normalized() * step, engine::Quaternion::LookRotation(way));
        Car()->Body()->SetVelocity(way.Normalized()); // so that it does not count as standing
        engine::Frame::Run(frameTime);
        return false;
    }
    static void Slide(const Line& line, float kmh) {
        for (const engine::Vector3& place : line) {
            for (int frames = 0; !SlideTowards(place, kmh); ++frames)
                ASSERT_LT(frames, 500) << "the car is stuck";
        }
    }
    // From the start of a lane over one of its connections to the second point of the next.
    static Line Through(const Lane& lane, const TrafficSystem::GroupConnection& way) {
        Line line;
        for (const auto& point : lane->points) line.push_back(point->Position());
        engine::Vector3 from = line.back(), to = way.group->points[0]->Position();
        if (way.transitionType != TrafficSystem::TransitionType::Line) {
            for (float t : {0.2f, 0.4f, 0.6f, 0.8f})
                line.push_back(TrafficSystem::TrafficUtils::Bezier2(
                    from, to, lane->Transform().Position() + way.curvePoint, t));
        }
        line.push_back(to);
        line.push_back(way.group->points[1]->Position());
        return line;
    }
    static engine::Ref<TrafficSystem::GroupConnection> WayOf(const Lane& lane,
                                                             TrafficSystem::Direction turn) {
        for (const auto& way : lane->NextGroups()) {
            if (way->direction == turn) return way;
        }
        return nullptr;
    }
    // A long lane that ends at lights, from which one may go left and straight on.
    static Lane LaneBeforeLights();

    Driver driver{player};
};

} // namespace Lotmark
