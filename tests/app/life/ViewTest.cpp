/*
 * Checks what the camera shows, on long drives and in set scenes. For the drives the fixture hooks
 * Look to driver.stepped; it counts moments when the car is out of the picture, the view is
 * reversed or something solid surrounds the eye, and ExpectAClearView judges the counts at the
 * end. The set scenes place the car by hand and compare the eye's position, or how solid things
 * are drawn, before and after a change.
 */
#include "engine/physics/Queries.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/Camera.h"
#include "engine/render/EnabledList.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraFreeMove.h"
#include "game/vehicles/cameras/Overhang.h"
#include "game/vehicles/towing/TowController.h"
#include "tests/app/life/LifeTest.h"

#include <iostream>

namespace Lotmark {

using namespace engine;

namespace {

// What the player sees of his drive.
class ViewTest : public LifeTest {
protected:
    ViewTest() {
        GeneratedMissionSpawner::disableMissionGenerator = true;
        driver.keepsRules = true;
        driver.speed = 70;
        watching = driver.stepped.Add([this] { Look(); });
    }

    static const Camera& Eye() { return *Camera::Main(); }

    void Look() {
        // A rewind or a missing car is no view of a drive, so it doesn't count as a look either.
        if (Moment::isRewinding || !Car()) return;
        ++looks;
        // Aims one metre above the car's origin. In the viewport x and y run from 0 to 1, and z is
        // the distance before the eye.
        Vector3 seen = Eye().WorldToViewport(Car()->Transform().Position() + Vector3::Up());
        // Allows x from 0.2 to 0.8 and y from 0.1 to 0.9. A point behind the eye can have such an
        // x and y too, hence the check of z.
        bool isInPicture = seen.z > 0 && std::abs(seen.x - 0.5f) < 0.3f && std::abs(seen.y - 0.5f) < 0.4f;
        if (!isInPicture) Note(lost, "the car is out of the picture");
        // From the front, left would be right.
        if (Dot(Eye().Transform().Forward(), Car()->Transform().Forward()) < 0)
            Note(inverted, "left is right");
        for (const Cameras::Overhang* thing : EnabledList<Cameras::Overhang>::All()) {
            // A thing that has faded to half or less may surround the eye. Two solid ones in the
            // same look count twice.
            if (thing->Alpha() > 0.5f && thing->Bounds().Contains(Eye().Transform().Position()))
                Note(covered, thing->Object().Path() + " fills it");
        }
    }
    // Counts on each call but prints only the first, with its place, so a long fault doesn't flood
    // the output.
    void Note(int& count, const std::string& what) {
        if (count++ == 0)
            std::cout << what
                      << Format(" at {0:F0} {1:F0}\n", Car()->Transform().Position().x,
                                Car()->Transform().Position().z);
    }
    void ExpectAClearView() const {
        // Without looks the zeros below would mean nothing.
        EXPECT_GT(looks, 100);
        EXPECT_EQ(lost, 0);
        EXPECT_EQ(inverted, 0);
        // Whole numbers: 10000 looks allow up to 19 covered ones. A drive under 500 looks has a
        // limit of 0 and can't pass.
        EXPECT_LT(covered, looks / 500) << "a crown fades for a moment";
    }

    // One complete sideways drag; begin and end belong to it, as from a real finger.
    static void Orbit(float pixels) {
        auto hand = PlayersCar::Camera()->CameraController().FreeMove();
        PointerEvent finger;
        hand->OnDragBegin(finger);
        finger.movement = {pixels, 0};
        hand->OnDrag(finger);
        hand->OnDragEnd(finger);
    }
    // Tests a point 1.3 m above the car: it must lie before the eye, within 150 m and between the
    // picture's left and right edges, with no house on the line to it. Height in the picture is
    // not asked, and other cars don't hide it.
    static bool IsInView(const TrafficCar& car) {
        static const LayerMask houses = LayerMask::Of({"Default", "Chanks"});
        Vector3 roof = car->Position() + Vector3{0, 1.3f, 0}, eye = Eye().Transform().Position();
        Vector3 place = Eye().WorldToViewport(roof);
        RayHit hit;
        return place.z > 0 && place.z < 150 && place.x > 0 && place.x < 1 &&
               !Raycast(eye, roof - eye, Distance(eye, roof), {houses, false}, hit);
    }

    // Kept as a member, so that Look goes on being called as long as the fixture lives.
    Subscription watching;
    int looks = 0, lost = 0, inverted = 0, covered = 0;
};
using LongViewTest = ViewTest;

TEST_F(ViewTest, OneSeesWhereOneDrives) {
    DriveOffInto("SchoolYard.yard");
    driver.Park("SchoolYard.bay2", BayEntry::Backwards);
    driver.DriveTo("Bakery");
    ExpectAClearView();
}

TEST_F(ViewTest, ACarBehindHidesNothingAndOneBesideStaysSolid) {
    DriveOffAlone();
    const Lane lane = LaneToLights(50);
    auto alphaOf = [](const TrafficCar& car) { return car->GetBelow<Cameras::Overhang>()->Alpha(); };
    const TrafficCar van = Put({lane}, 3, Van);
    for (float aside : {0.f, -3.2f}) {
        // With 0 the player stands 5.5 m ahead in the van's own line, so the van is where his
        // camera hangs and must fade to 0.15. With -3.2 he is next to it, and it must stay at 1.
        StandAt(*lane->points[3], {aside, 0.05f, aside == 0 ? 5.5f : 1});
        player.Wait(1.5);
        EXPECT_NEAR(alphaOf(van), aside == 0 ? 0.15f : 1, 0.01f) << aside;
        // The shadow has to fade with the van, or a dark patch would stay under a faint one.
        EXPECT_EQ(van->GetBelow<BlobShadow>()->alpha, alphaOf(van)) << aside;
    }
}

TEST_F(ViewTest, ARidersEyeLeansWithHisMotorbike) {
    DriveOffAlone();
    Take("bike");
    View("cabin");
    player.Hold("Throttle", 1.5);
    const Transform& bar = Car()->Object().FindBelow("Handlebar")->Transform();
    // Where a point above the handlebar shows in the picture. If the eye leans along, this hardly
    // changes.
    auto placeOfBar = [&] { return Eye().WorldToViewport(bar.ToWorld({0, 0.78f, 0})); };
    const Vector3 before = placeOfBar();
    player.Set("Throttle", true);
    player.Hold("Horizontal", 0.5);
    // Proves that the bike leans at all; upright it would pass the next check without effort.
    EXPECT_GT(Angle(Car()->Object().FindBelow("Model")->Transform().Up(), Vector3::Up()), 10);
    EXPECT_LT((placeOfBar() - before).Length(), 0.1f);
}

TEST_F(ViewTest, WhoTowsACarStaysAtTheWheel) {
    DriveOffAlone();
    Take("pickup");
    // A negative distance puts the car behind, where the hook is.
    PutAhead("Cars/Towable", -5.6f);
    player.Wait(0.5);
    // Measured in the car's own space, so it doesn't matter if the car moves when it is hooked.
    // The second of waiting lets the camera arrive.
    auto placeOfEye = [&](std::string_view view) {
        View(view);
        player.Wait(1);
        return Car()->Transform().ToLocal(Eye().Transform().Position());
    };
    std::map<std::string_view, Vector3> before;
    for (std::string_view view : {"cabin", "Hood", "front", "back"}) before[view] = placeOfEye(view);
    auto hook = Car()->GetBelow<Kordyn::TowController>();
    hook->HookApply();
    player.Wait(2);
    ASSERT_TRUE(hook->IsHooked());
    for (const auto& [view, place] : before) {
        // Positive when the eye has moved back: from -7 to -13 makes 6. The view from behind must
        // make room for the towed car, while the other views stay within 5 cm.
        const float back = place.z - placeOfEye(view).z;
        EXPECT_NEAR(back, view == "back" ? 6 : 0, view == "back" ? 1 : 0.05f) << view;
    }
}

// Ten minutes with turns, parking and one drag of the mouse.
TEST_F(LongViewTest, ThroughAllQuarters) {
    DriveOffInto("Home.exit1");
    Road().Deactivate();
    double begun = GameTime();
    for (const char* place : {"Bakery", "School", "Hospital", "TownSquare", "Station", "Market", "Funfair",
                              "RentalYard", "Docks", "Quarry", "Lookout", "NorthBridge"}) {
        driver.DriveTo(place);
        if (std::string_view(place) == "TownSquare") Orbit(260);
        if (std::string_view(place) == "Docks") driver.Park("Docks.bay2", BayEntry::Backwards);
    }
    std::cout << Format("{0:F0} s, {1} looks\n", GameTime() - begun, looks);
    ExpectAClearView();
}

// By day, for who stands there a minute, on average of four.
TEST_F(LongViewTest, TheAvenueIsBusy) {
    DriveOffInto("TownSquare.mark");
    // With 25 cars allowed an average of 5 must be in view, with 12 an average of 3.
    for (auto [cars, least] : {std::pair{25, 5}, {12, 3}}) {
        AllowCars(cars);
        int seen = 0, steps = 0;
        for (int minute = 0; minute < 4; ++minute) {
            Road().Activate();
            StandAt("TownSquare.mark");
            // Half a minute for the road to fill, which isn't counted.
            player.Wait(30);
            for (double end = GameTime() + 60; GameTime() < end; player.Step(), ++steps) {
                // Adds up the cars seen at each step; 4 cars in view through 3000 steps make
                // 12000, and divided by the steps 4 again. Cars that stand don't count.
                seen += int(std::ranges::count_if(Cars(), [](const TrafficCar& car) {
                    return IsInView(car) && car->CurrentVelocity() > 1;
                }));
            }
        }
        std::cout << Format("{0} cars: {1:F1} in view\n", cars, double(seen) / steps);
        EXPECT_GE(double(seen) / steps, least) << cars;
    }
}

} // namespace

} // namespace Lotmark
