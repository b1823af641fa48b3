/*
 * Builds a small scene from template text on the high plateau and checks that its parts react to
 * the player's car and camera. The car is put into a trigger zone and out again, which governs a
 * sign and the GPS path. Then the view changes between cabin and outside, and last a board must
 * face the camera.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "game/screens/signs/Billboard.h"
#include "game/screens/signs/InGameCanvas.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/gps/TrafficGPS.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

using LevelPartsTest = OpenWorldTest;

// Components for designers that no delivered level needs yet.
TEST_F(LevelPartsTest, FollowTheCarAndItsView) {
    DriveOff();
    Vector3 top = MoveToPlateau();
    // The parts stand 60 m from the plateau's centre, inside its half width of 100 m. The zone
    // names the sign by a path relative to itself, so the two must remain siblings.
    Handle<SceneObject> parts = Template::FromText(R"(<template><object name="Parts">
        <object name="Zone" layer="OnlyPlayerCollision"><BoxCollider isTrigger="true" size="10 8 10"/>
          <InGameCanvasHideTrigger canvas="../Sign"/><GPSActivationTrigger action="deactivateGPS"/></object>
        <use template="Signs/Base" name="Sign"><InGameCanvas/></use>
        <object name="Outdoors"><DisableInCabin/></object>
        <object name="Board" position="9 3 0"><LookAtCamera rotationOffset="0 0 0"/></object></object></template>)")
                                    ->Create(top + Vector3{0, 0, 60}, {});
    auto isOn = [&](std::string_view name) { return parts->Child(name)->IsActive(); };
    auto gps = GPS::GPSManager::Instance();
    gps->SetVisible(true);
    // At z = 60 the car is in the 10 m wide zone and the sign is off; at 0 it has left and the
    // sign is back. The GPS path stays off in both cases.
    for (auto [z, isInZone] : {std::pair{60.f, true}, {0.f, false}}) {
        Vehicle().PlaceAt(top + Vector3{0, 0, z}, {});
        player.Wait(0.5);
        EXPECT_EQ(isOn("Sign"), !isInZone);
        EXPECT_FALSE(gps->TrafficGPS()->DrawPath());
    }
    for (const char* view : {"cabin", "back"}) {
        PlayersCar::Camera()->CameraController().SetRelativePosition(view);
        player.Wait(0.5);
        EXPECT_EQ(isOn("Outdoors"), std::string_view(view) == "back");
    }
    const Transform& board = parts->Child("Board")->Transform();
    Vector3 toCamera = Billboard::GameplayCamera()->Transform().Position() - board.Position();
    // Above 0.999 the board's forward axis is less than about 2.6 degrees off the camera.
    EXPECT_GT(Dot(board.Forward(), toCamera.Normalized()), 0.999f);
}

} // namespace
} // namespace Lotmark
