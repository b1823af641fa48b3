#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "game/world/pedestrians/agents/PersonLook.h"
#include "game/world/town/Places.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// For looking at: build/play/pictures/people.
class LongPeoplePictures : public LifeTest {
protected:
    LongPeoplePictures() {
        DriveOffInto("TownSquare.mark");
        Road().Deactivate();
    }

    // A row of all figures on the avenue, and the camera before them.
    void PutRow() {
        for (int i = 0; i < 10; i++) {
            Handle<SceneObject> person =
                resources.Load<Template>("People/Figure")
                    ->Create(middle + Vector3{0, 0, 4.5f - i}, Quaternion::Euler(0, -90, 0));
            person->Get<PersonLook>()->Choose(i);
        }
        player.Wait(2);
    }

    // The eye, and what it looks at.
    void Show(const std::string& name, const Vector3& from, const Vector3& to) {
        Transform& eye = Camera::Main()->Transform(); // at rest in the middle of its rig
        eye.SetPosition(from);
        eye.LookAt(to);
        for (std::string quality : {"Lowest", "High"}) {
            Quality::Set(quality);
            player.Picture("people/" + name + "-" + quality);
        }
        eye.SetLocalPosition({});
        eye.SetLocalRotation({});
    }

    const Vector3 middle = {-110, 0, 0}; // of the avenue
};

TEST_F(LongPeoplePictures, Figures) {
    GoTo("TownSquare.mark");
    PutRow();
    Show("figures", middle + Vector3{-7, 1.5f, 0}, middle + Vector3{0, 1, 0});
    Show("faces", middle + Vector3{-3.2f, 1.6f, 2}, middle + Vector3{0, 1.4f, 2});
    Show("backs", middle + Vector3{7, 1.6f, 0}, middle + Vector3{0, 1, 0});
    Show("far", middle + Vector3{-20, 1.5f, 0}, middle + Vector3{0, 1, 0});
}

} // namespace
} // namespace Lotmark
