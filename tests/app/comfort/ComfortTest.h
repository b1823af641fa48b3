#pragma once

#include "game/missions/scoring/ComfortPoints.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/scoring/JunctionRules.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {

// The open world without traffic, long enough after its start for every rule to count.
class ComfortTest : public LifeTest {
protected:
    void DriveOffQuietly() {
        DriveOffAlone();
        player.Wait(3.1);
    }
    static ComfortPoints& Points() { return *GameplayState::Instance()->ComfortPoints; }
    static void SetPoints(int negative) { ComfortPointsConfig::Get()->NegativePoints()->SetValue(negative); }

    // After the car was moved by hand.
    void Settle() {
        Car()->Get<TrafficSystem::GPS::GPSPlayerCar>()->OnStopRewind();
        player.Wait(0.5);
    }
    void Halt() { Car()->PlaceAt(Car()->Body()->Position(), Car()->Body()->Rotation()); }

    // Objects as a template has them, in the axes of the car.
    engine::Handle<engine::SceneObject> Build(const std::string& objects, float metresAhead = 0) {
        std::string path = engine::Format("Built/{0}", ++built);
        AddContent(path + ".template.xml", "<template>" + objects + "</template>");
        return PutAhead(path, metresAhead);
    }

private:
    int built = 0;
};

} // namespace Lotmark
