/*
 * Brings two players into one room of the open world and gives tests the means to find, place and
 * exchange their cars. Meet does the whole setup, in an order that matters: server and relay, our
 * own level and room, and only then the second player, who needs the address. The static functions
 * act on the car of the side that calls them.
 */
#pragma once

#include "framework/core/services/ITarselHostService.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/world/roads/GroupConnection.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficPointData.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark::Multiplayer {

// We and a second player in the open world. What is static serves in his orders too.
class OtherPlayersTest : public RoomTest {
public:
    static RoomCars::Car Own() { return RoomCars::GetLocalCar(); }
    // The first car in the room that is not the caller's. It is null while the other player is
    // absent or still joining, so conditions that wait for him test it first.
    static RoomCars::Car Copy() { // of the other one
        auto found = std::ranges::find_if(
            RoomCars::Cars(), [](auto& car) { return car && car->view->IsInRoom() && !car->IsMine(); });
        return found == RoomCars::Cars().end() ? nullptr : *found;
    }
    // A car that does not exist is no ghost, so a true answer also proves that the copy is there.
    static bool IsGhost(const RoomCars::Car& car) {
        return car && !car->IsSolid() && car->Get<PlayerTransparency>()->IsTransparent();
    }
    static bool AreBothSolid() { return Own() && Own()->IsSolid() && Copy() && Copy()->IsSolid(); }

    // Strings whole lanes together, following the links whose names begin with Ring. The limit of
    // 80 points ends the walk where the Ring closes on itself.
    static std::vector<engine::Vector3> RingLine() {
        using namespace TrafficSystem;
        std::vector<engine::Vector3> line;
        auto lane = TrafficLineGroup::FindGroup(PointType::GPS, "Ring.NorthGate.HillEnd.0");
        while (lane && line.size() < 80) {
            for (const auto& point : lane->points) line.push_back(point->Position());
            auto next = std::ranges::find_if(
                lane->nextGroups, [](auto& link) { return link->group->GUID.starts_with("Ring"); });
            lane = next == lane->nextGroups.end() ? nullptr : (*next)->group;
        }
        return line;
    }
    // So many metres ahead of the Ring's first point, and to the left of it.
    static void PutOnRing(float ahead, float left = 0) {
        std::vector<engine::Vector3> line = RingLine();
        // The heading of the first two points holds for the whole distance, so bends are not
        // followed. PutOnRing(20, 3) uses the offset (-3, 0.1, 20), since x points to the right.
        auto heading = engine::Quaternion::LookRotation(line.at(1) - line.at(0));
        Car()->PlaceAt(line[0] + heading * engine::Vector3{-left, 0.1f, ahead}, heading);
        Own()->AnnouncePlace();
    }
    static void TakeVehicle(Player& who, const std::string& id) {
        // Noted before the old car is destroyed, because the new one appears elsewhere and is put
        // back here at the end.
        engine::Vector3 position = Car()->Transform().Position();
        engine::Quaternion rotation = Car()->Transform().Rotation();
        Gameplay::RentCarTimer::Instance().Prolong(3600); // or the rental is over at once
        Loader().DestroyVehicle();
        who.Step();
        Loader().LoadVehicle(id);
        WaitForRoom(who);
        who.WaitUntil("the car", [] { return !Loader().IsLoading(); });
        who.Step(5);
        Car()->PlaceAt(position, rotation);
    }
    static void KeepTrafficOutOfTheWay() {
        // Being static, it subscribes once however often this is called. It repeats at each update
        // because new traffic keeps appearing.
        static engine::Subscription always = Core::TarselHost()->Update.Add([] {
            for (const auto& car : engine::scenes.FindAll<TrafficSystem::TrafficCarBehaviour>())
                if (auto body = car->Get<engine::RigidBody>()) body->SetCollisions(false);
        });
    }

protected:
    // He stands on the Ring, and we so far ahead of him and to his left.
    void Meet(float ahead, float left = 0) {
        using namespace std::chrono_literals;
        Begin();
        // Taken and cleared, so the flag serves for one meeting.
        bool isBad = std::exchange(hasBadLine, false);
        StartServer();
        relay.emplace(server->Address(),
                      isBad ? engine::online::LineFaults{.delay = 50ms, .jitter = 20ms, .loss = 0.05f}
                            : engine::online::LineFaults{});
        // Must be set before we press Drive, or we would look for the room elsewhere.
        engine::online::chosenServer = Address();
        player.KeepToWallClock();
        PressDrive();
        WaitForLevel();
        WaitForRoom(player);
        KeepTrafficOutOfTheWay();
        PutOnRing(ahead, left);
        other.emplace(player, Address());
        other->DriveOff();
        other->Do([](Guest& he) {
            KeepTrafficOutOfTheWay();
            he.player.Wait(0.5);
            PutOnRing(0);
            he.player.Wait(2);
        });
        // The copy can exist before it has his place, and distances to it would then mean nothing.
        player.WaitUntil("his car", [] { return Copy() && Copy()->PositionSynchronized(); });
    }

    std::optional<SecondPlayer> other;
};

} // namespace Lotmark::Multiplayer
