/*
 * Checks that dragging with one finger over a RotatePanel turns the garage camera and hides the
 * menu, and that a second finger stops the turning.
 */
#include "game/garage/scene/GarageManager.h"
#include "tests/game/ui/MotionScreen.h"

namespace Lotmark {
namespace {

using namespace engine;
using RotatePanelTest = MotionScreen;

TEST_F(RotatePanelTest, OneFingerTurnsTheGarageCamera) {
    Handle<OrbitingFollowCamera::CameraBehaviour> camera =
        Create()->Add<OrbitingFollowCamera::CameraBehaviour>();
    Create()->Add<Garage::GarageManager>()->cameraBehaviour = camera;
    Handle<SceneObject> panel = Show(R"(<object><RectTransform sizeDelta="900 900"/><Image/>
        <RotatePanel><elementsToHideWhenRotating><item object="Menu"/></elementsToHideWhenRotating></RotatePanel>
        <object name="Menu"/></object>)");
    BeginDrag();
    DragBy({20, 0});
    DragBy({3, 0});
    EXPECT_FLOAT_EQ(camera->yawAngle, 15);

    // While finger 7 is down, another 20 of drag leaves the yaw at 15. Ending the drag does not
    // bring the menu back: that waits until the other finger is lifted too, and then the camera
    // behaviour is off as well.
    DeviceEvents::FingerDown(7, {900, 500});
    RunFrames();
    DragBy({20, 0});
    EndDrag();
    EXPECT_FLOAT_EQ(camera->yawAngle, 15);
    EXPECT_FALSE(panel->Child("Menu")->IsActive());
    DeviceEvents::FingerUp(7, {900, 500});
    RunFrames();
    EXPECT_TRUE(panel->Child("Menu")->IsActive());
    EXPECT_FALSE(camera->IsEnabled());
}

} // namespace
} // namespace Lotmark
