#include "engine/render/Quality.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// Saves build/play/pictures/view: look at them after a change of the camera.
class LongViewPictures : public LifeTest {
protected:
    LongViewPictures() { GeneratedMissionSpawner::disableMissionGenerator = true; }

    void Save(const std::string& name) {
        Quality::Set("High");
        player.Picture("view/" + name);
        Quality::Set("Lowest");
    }
};

TEST_F(LongViewPictures, OfDriving) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    Save("rest");
    for (float kmh : {50.f, 112.f}) {
        GoTo("TownSquare.mark", {-3, 0, -20});
        Roll(kmh, 2.5);
        Save(Format("at-{0:F0}", kmh));
    }
    // Along the pavement, where crowns and awnings hang.
    GoTo("TownSquare.mark", {6, 0, -10}, 4);
    for (int i = 0; i < 6; ++i) {
        Roll(25, 0.7);
        Save(Format("kerb-{0}", i));
    }
    GoTo("TownSquare.mark", {-3, 0, 0});
    player.Hold("Brake", 3);
    Save("reverse");
}

} // namespace

} // namespace Lotmark
