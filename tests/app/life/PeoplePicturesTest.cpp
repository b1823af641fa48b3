/*
 * Takes pictures of people for somebody to look at; what they show is not checked. The fixture
 * drives into the town square and turns the traffic off before each test. A test then arranges
 * people, weather and hour, and saves its views at the Lowest and the High quality, through Show
 * or, at the crossing, through the car's own cameras. Weather and hour last from one picture to
 * the next, so the order within a test matters.
 */
#include "engine/animation/Animator.h"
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
        // Ten figures a metre apart, from 4.5 down to -4.5 metres, so the row is centred on the
        // middle. They are turned towards negative x, where the camera for faces stands.
        for (int i = 0; i < 10; i++) {
            Handle<SceneObject> person =
                resources.Load<Template>("People/Figure")
                    ->Create(middle + Vector3{0, 0, 4.5f - i}, Quaternion::Euler(0, -90, 0));
            // The number picks the look, so the row shows looks 0 to 9 in order.
            person->Get<PersonLook>()->Choose(i);
        }
        player.Wait(2);
    }

    // The eye, and what it looks at.
    void Show(const std::string& name, const Vector3& from, const Vector3& to) {
        Transform& eye = Camera::Main()->Transform(); // at rest in the middle of its rig
        eye.SetPosition(from);
        eye.LookAt(to);
        // High comes last and stays set for whatever follows.
        for (std::string quality : {"Lowest", "High"}) {
            Quality::Set(quality);
            player.Picture("people/" + name + "-" + quality);
        }
        // Back to rest in the rig; otherwise the eye would keep the offset of this picture when
        // the car's cameras are used again.
        eye.SetLocalPosition({});
        eye.SetLocalRotation({});
    }

    void StartRain() {
        ::Weather::RainSystem::Instance()->StartRain(0.4f);
        player.Wait(3);
    }

    void StopRain() {
        auto rain = ::Weather::RainSystem::Instance();
        // Jumps to the end of the storm instead of sitting through it. The power still has to sink
        // to 0, which the wait below is for.
        rain->SetStormTime(rain->stormDelay + rain->stormTime);
        player.WaitUntil("a clear sky", [&] { return rain->stormPower == 0; });
    }

    const Vector3 middle = {-110, 0, 0}; // of the avenue
};

TEST_F(LongPeoplePictures, Figures) {
    PutRow();
    Show("figures", middle + Vector3{-7, 1.5f, 0}, middle + Vector3{0, 1, 0});
    Show("faces", middle + Vector3{-3.2f, 1.6f, 2}, middle + Vector3{0, 1.4f, 2});
    Show("backs", middle + Vector3{7, 1.6f, 0}, middle + Vector3{0, 1, 0});
    auto showFrom20Metres = [&](const std::string& name) {
        Show(name, middle + Vector3{-20, 1.5f, 0}, middle + Vector3{0, 1, 0});
    };
    showFrom20Metres("far");
    StartRain();
    Show("umbrellas", middle + Vector3{-7, 1.5f, 0}, middle + Vector3{0, 1, 0});
    showFrom20Metres("far-rain");
    // The rain ends before the night begins, so this last picture can be compared with the dry one
    // from the same 20 metres.
    StopRain();
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    player.Wait(5);
    showFrom20Metres("far-night");
}

// One step of each walk, an eighth at a time.
TEST_F(LongPeoplePictures, Walks) {
    for (std::string walk : {"Walk", "WalkBagUmbrella", "WalkOld", "Jog"}) {
        Handle<SceneObject> row = Create("Row");
        // Eight men 1.2 metres apart, each an eighth of the clip further on: number 3 stands at
        // 4.2 - 3.6 = 0.6 metres and is posed at 0.375 of the clip.
        for (int i = 0; i < 8; i++) {
            Handle<SceneObject> person =
                resources.Load<Template>("People/Man")->Create(middle + Vector3{0, 0, 4.2f - 1.2f * i}, {});
            person->SetParent(row);
            // Hides the fixture's player until the end of this loop; the Step after it is the
            // fixture's again.
            auto player = person->Add<ClipPlayer>();
            player->Add(resources.Load<Clip>("People/Man/" + walk));
            player->Play();
            player->SetNormalizedTime(i / 8.0f);
            // The pose is applied once by hand and the clip player then switched off, so the
            // frames that pass while pictures are taken do not move the figure on.
            player->Sample();
            player->SetEnabled(false);
        }
        Show(walk, middle + Vector3{-7, 1.2f, 0}, middle + Vector3{0, 0.9f, 0});
        // The figures were made children of the row so that they go with it, and a frame passes
        // before the next walk is set up.
        row->Destroy();
        player.Step();
    }
}

TEST_F(LongPeoplePictures, SquareAndFair) {
    for (std::string place : {"TownSquare", "Funfair"}) {
        // People appear far from the car, and who is out of its sight goes home.
        GoTo(place + ".mark", {0, 0, -75}, 25);
        player.Wait(40);
        GoTo(place + ".mark", {}, 90);
        player.Wait(5);
        // Metres along the street, and away from it.
        auto at = [lane = &Places::Find(place)->Transform()](float along, float away, float height) {
            return lane->ToWorld({away + 8, height, -along});
        };
        Show(place, at(0, 6, 2.2f), at(0, 30, 0.8f));
        Show(place + "-near", at(-6, 12, 1.8f), at(-12, 21, 0.8f));
        Show(place + "-street", at(-40, -9, 2.2f), at(10, -3, 0.8f));
    }
}

// Who waits for the car, and who sits behind her.
TEST_F(LongPeoplePictures, Passenger) {
    // The kerb lies at positive z from the middle of the avenue, so half a turn faces the road.
    Quaternion toRoad = Quaternion::Euler(0, 180, 0);
    const Vector3 kerb = middle + Vector3{0, 0.14f, 8.7f};
    resources.Load<Template>("Missions/Passenger")->Create(kerb, toRoad);
    resources.Load<Template>("Town/Props/BenchForTwo")->Create(kerb + Vector3{2.5f, 0, 2.5f}, toRoad);
    player.Wait(0.6);
    Show("passenger", kerb + Vector3{-4, 1.6f, -3.5f}, kerb + Vector3{0.5f, 1, 0.5f});
}

// Before a crossing, behind the car and from within.
TEST_F(LongPeoplePictures, Crossing) {
    GoTo("Cross", {2, 0, -70});
    // The car first stands 53 metres farther back than in the pictures, which gives people 40
    // seconds to fill the street ahead.
    player.Wait(40);
    GoTo("Cross", {2, 0, -17});
    // Six cross the street before him.
    const Transform& car = Car()->Transform();
    for (int i = 0; i < 6; i++) {
        // They stand 2.2 metres apart from -6 to 5, in two rows a metre from each other. Numbers 0
        // and 3 face one way and the other four the opposite way.
        Handle<SceneObject> person = resources.Load<Template>("People/Figure")
                                         ->Create(car.ToWorld({i * 2.2f - 6, 0, 6.5f + float(i % 2)}),
                                                  car.Rotation() * Quaternion::Euler(0, i % 3 ? 90 : -90, 0));
        person->GetBelow<Animator>()->Set(ParameterId::Of("Move"), true);
    }
    player.Wait(4);
    auto showAll = [&](const std::string& when) {
        // The view is chosen anew on each round, since the call before left the camera in the
        // cabin.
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
