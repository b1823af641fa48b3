/*
 * Checks how a camera turns world points into screen points and back, when renderers count as
 * visible, and which camera or light is picked from several. The fixture fixes the screen at 1280
 * by 720 and puts an unturned camera at z = -5, looking along +z. Visibility is worked out while
 * frames run, so the tests change the scene, run frames and then ask.
 */
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

class CameraTest : public EngineTest {
protected:
    CameraTest() {
        Screen::SetResolution(1280, 720, false);
        camera = Create("Camera")->Add<Camera>();
        camera->Transform().SetPosition({0, 0, -5});
    }

    Handle<Renderer> AddCube(const Vector3& position) {
        Handle<SceneObject> object = Create("Cube");
        object->Transform().SetPosition(position);
        object->Add<MeshHolder>()->SetMesh(Mesh::Cube());
        Handle<MeshRenderer> renderer = object->Add<MeshRenderer>();
        renderer->SetMaterial(Make<Material>());
        return renderer;
    }

    Handle<Camera> camera;
};

TEST_F(CameraTest, PointsGoToThePictureAndBack) {
    EXPECT_GT(camera->WorldToViewport({1, 0, 0}).x, 0.5f);
    EXPECT_GT(camera->WorldToScreen({0, 1, 0}).y, 360);
    EXPECT_LT(camera->WorldToScreen({0, 0, -6}).z, 0); // behind
    for (bool isOrthographic : {false, true}) {
        camera->isOrthographic = isOrthographic;
        // An orthographic near plane may lie behind the camera. Depth is still measured from the
        // camera itself: a point at z = 2 seen from z = -5 gives 7 in both modes.
        camera->near = isOrthographic ? -10 : 0.3f;
        Vector3 point = {0.7f, -0.4f, 2};
        Vector3 onScreen = camera->WorldToScreen(point);
        EXPECT_NEAR(onScreen.z, 7, 1e-4f);
        EXPECT_NEAR(Distance(camera->ScreenToWorld(onScreen), point), 0, 1e-3f);
        Ray ray = camera->ScreenToRay(onScreen.XY());
        Vector3 way = (point - ray.origin).Normalized();
        // Two unit vectors have a dot product of 1 when they point the same way, so the ray passes
        // through the point.
        EXPECT_NEAR(Dot(way, ray.direction), 1, 1e-5f);
    }
}

TEST_F(CameraTest, MirroredPictureFollowsTheScreensSize) {
    Vector3 point = camera->ViewportToWorld({0.75f, 0.5f, 5});
    camera->SetProjectionFactor(Matrix4::Scale({-1, 1, 1}));
    // Mirroring swaps the sides around the middle: 0.75 becomes 1 - 0.75 = 0.25.
    EXPECT_NEAR(camera->WorldToViewport(point).x, 0.25f, 1e-5f);
    Screen::SetResolution(900, 900, false);
    // A square before the camera stays square.
    Vector3 corner = camera->WorldToScreen({-1, 1, 0}) - camera->WorldToScreen({0, 0, 0});
    // The corner lies at x = -1, but the mirror turns that to the right, so both offsets are
    // positive and equal.
    EXPECT_NEAR(corner.x, corner.y, 1e-3f);
}

TEST_F(CameraTest, LeavingTheViewIsToldOnce) {
    Handle<Renderer> car = AddCube({0, 0, 5});
    std::vector<bool> told;
    Subscription telling = car->visibilityChanged.Add([&](bool isVisible) { told.push_back(isVisible); });
    RunFrames(3);
    EXPECT_TRUE(car->IsVisible());
    car->Transform().SetPosition({0, 0, -20});
    RunFrames(3);
    EXPECT_FALSE(car->IsVisible());
    // One call for each change, not one for each frame.
    EXPECT_EQ(told, (std::vector<bool>{true, false}));

    // A single picture makes nothing visible, a mirror does.
    Handle<Camera> mirror = Create("Mirror")->Add<Camera>();
    mirror->Transform().SetAngles({0, 180, 0});
    mirror->target = Make<RenderTexture>(512, 256);
    // The mirror looks along -z, where the car now stands. Disabled, it draws just when asked, and
    // that single picture must not count.
    mirror->SetEnabled(false);
    mirror->Draw();
    RunFrames(2);
    EXPECT_FALSE(car->IsVisible());
    mirror->SetEnabled(true);
    RunFrames(2);
    EXPECT_TRUE(car->IsVisible());

    car->Get<MeshHolder>()->SetMesh(nullptr);
    RunFrames(2);
    EXPECT_EQ(told, (std::vector<bool>{true, false, true, false}));
}

TEST_F(CameraTest, LayersAndDistancesHide) {
    Handle<Renderer> tree = AddCube({0, 0, 50});
    tree->Object().SetLayer(4);
    RunFrames();
    EXPECT_TRUE(tree->IsVisible());
    // The tree is 55 away from the camera, beyond the 30 allowed to its layer.
    camera->cullDistances[4] = 30;
    RunFrames();
    EXPECT_FALSE(tree->IsVisible());
    camera->cullDistances[4] = 0;
    camera->mask = ~LayerMask::Of(4);
    RunFrames();
    EXPECT_FALSE(tree->IsVisible());
}

TEST_F(CameraTest, CamerasComeInDrawingOrder) {
    Handle<Camera> ui = Create("Ui")->Add<Camera>();
    ui->depth = 5;
    Handle<Camera> mirror = Create("Mirror")->Add<Camera>();
    mirror->depth = 9;
    mirror->target = Make<RenderTexture>(16, 16);
    // Cameras with a target come first whatever their depth, since 9 is the highest here; the
    // others follow by rising depth.
    EXPECT_EQ(Camera::All(), (std::vector<Handle<Camera>>{mirror, camera, ui}));
    EXPECT_EQ(Camera::Find("Ui"), ui);
    EXPECT_FALSE(Camera::Main());
    camera->Object().SetTag("MainCamera");
    EXPECT_EQ(Camera::Main(), camera);
}

TEST_F(CameraTest, ALightForTheUserInterfaceLeavesTheTownItsSun) {
    Handle<Light> studio = Create("Studio")->Add<Light>();
    Handle<Light> sun = Create("Sun")->Add<Light>();
    studio->kind = sun->kind = LightKind::Directional;
    studio->mask = LayerMask::Of(5);
    // The studio light was made first but reaches layer 5 alone, so it must not be taken for the
    // sun of the other layers.
    EXPECT_EQ(Light::Sun(), sun);
    EXPECT_EQ(Light::Sun(~LayerMask::Of(5)), sun);
    EXPECT_EQ(Light::Sun(LayerMask::Of(5)), studio);
}

} // namespace
} // namespace engine
