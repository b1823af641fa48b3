#include "engine/animation/ClipPlayer.h"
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

    void StartRain() {
        ::Weather::RainSystem::Instance()->StartRain(0.4f);
        player.Wait(3);
    }

    const Vector3 middle = {-110, 0, 0}; // of the avenue
};

TEST_F(LongPeoplePictures, Figures) {
    PutRow();
    Show("figures", middle + Vector3{-7, 1.5f, 0}, middle + Vector3{0, 1, 0});
    Show("faces", middle + Vector3{-3.2f, 1.6f, 2}, middle + Vector3{0, 1.4f, 2});
    Show("backs", middle + Vector3{7, 1.6f, 0}, middle + Vector3{0, 1, 0});
    Show("far", middle + Vector3{-20, 1.5f, 0}, middle + Vector3{0, 1, 0});
    StartRain();
    Show("umbrellas", middle + Vector3{-7, 1.5f, 0}, middle + Vector3{0, 1, 0});
}

// One step of each walk, an eighth at a time.
TEST_F(LongPeoplePictures, Walks) {
    for (std::string walk : {"Walk", "WalkBagUmbrella", "WalkOld", "Jog"}) {
        Handle<SceneObject> row = Create("Row");
        for (int i = 0; i < 8; i++) {
            Handle<SceneObject> person =
                resources.Load<Template>("People/Man")->Create(middle + Vector3{0, 0, 4.2f - 1.2f * i}, {});
            person->SetParent(row);
            auto player = person->Add<ClipPlayer>();
            player->Add(resources.Load<Clip>("People/Man/" + walk));
            player->Play();
            player->SetNormalizedTime(i / 8.0f);
            player->Sample();
            player->SetEnabled(false);
        }
        Show(walk, middle + Vector3{-7, 1.2f, 0}, middle + Vector3{0, 0.9f, 0});
        row->Destroy();
        player.Step();
    }
}

// At a crossing full of people, behind the car and from within.
TEST_F(LongPeoplePictures, Crossing) {
    GoTo("Cross", {-1.9f, 0, -17});
    player.Wait(25);
    auto showAll = [&](const std::string& when) {
        for (std::string view : {"back", "cabin"}) {
            View(view);
            player.Wait(1);
            for (std::string quality : {"Lowest", "High"}) {
                Quality::Set(quality);
                player.Picture("people/crossing-" + when + "-" + view + "-" + quality);
            }
        }
    };
    showAll("day");
    StartRain();
    showAll("rain");
    ::Weather::RainSystem::Instance()->forceFade = true;
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    player.Wait(8);
    showAll("night");
}

} // namespace
} // namespace Lotmark
