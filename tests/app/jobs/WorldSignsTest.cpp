/*
 * Checks the signs that float in the world and the objects that turn towards the camera. The tests
 * build a small scene from templates, on a plateau or around the car, move the car, the sign or
 * the viewer, let some frames pass and compare what is drawn with known numbers. Those pauses
 * matter, since the signs are read after the world has had time to update them.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/networking/Networking.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/SharedProperties.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/screens/signs/Billboard.h"
#include "game/screens/signs/GarageCanvas.h"
#include "game/screens/signs/GhostsArrowActivator.h"
#include "game/screens/signs/InGameCanvasTrigger.h"
#include "game/screens/signs/PlayerInGameCanvas.h"
#include "game/spare/UIPrototypeManager.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

using WorldSignsTest = OpenWorldTest;

TEST_F(WorldSignsTest, ASignKeepsItsSizeFacesTheCameraAndRestsOutOfSight) {
    DriveOff();
    Vector3 top = MoveToPlateau();
    // Two entrances go in, one naming a garage that does not exist, and a single child is expected
    // afterwards. The known one is turned by 30 degrees and its glow is scaled unevenly, so a sign
    // that took over either would fail the check of its right side.
    Handle<SceneObject> entrances = Template::FromText(R"(<template><object name="Entrances">
        <GarageCanvasCreator garageCanvasTemplate="Signs/Garage"/>
        <object name="Unknown"><GarageTrigger garageToLoad="Nowhere"/><object name="Glow"/></object>
        <object name="Known" rotation="0 30 0"><GarageTrigger garageToLoad="MainGarage"/><object name="Glow" scale="7 0.1 2"/></object>
        </object></template>)")
                                        ->Create(top + Vector3{0, 0, 30}, {});
    player.Wait(0.1);
    ASSERT_EQ(entrances->Children().size(), 1u);
    Handle<GarageCanvas> sign = entrances->GetBelow<GarageCanvas>();
    Handle<Camera> camera = Billboard::GameplayCamera();
    auto rightOfSign = [&] {
        // The world vector that 100 units along the sign's own x axis cover. It must match the
        // camera's right, which has length 1, so one unit of the sign measures 0.01 in the world
        // and the sign lies parallel to the view.
        return (sign->Transform().ToWorld({100, 0, 0}) - sign->Transform().Position());
    };
    EXPECT_LT(Distance(rightOfSign(), camera->Transform().Right()), 0.01f);

    SharedProperties::InvertCamera()->SetValue(true);
    player.Step();
    EXPECT_TRUE(camera->invertsCulling);
    // In the mirrored view the sign's right side must still appear further right on the screen, or
    // its text would read backwards.
    EXPECT_GT(camera->WorldToViewport(sign->Transform().Position() + rightOfSign()).x,
              camera->WorldToViewport(sign->Transform().Position()).x);
    for (const char* name : {"SpeedSign", "StopSign"}) {
        Handle<SceneObject> post =
            resources.Load<Template>(Format("Town/Props/{0}", name))->Create(top + Vector3{0, 0, 30}, {});
        player.Step();
        const Transform& written = post->FindBelow("Model")->Transform();
        // The same test for writing on town props: at height 2, the point at x = 1 must appear to
        // the right of the one at x = 0.
        EXPECT_GT(camera->WorldToViewport(written.ToWorld({1, 2, 0})).x,
                  camera->WorldToViewport(written.ToWorld({0, 2, 0})).x)
            << name;
        post->Destroy();
    }

    // Drawn at 130 ahead but not at 160, nor at 40 behind, nor at 90 to the side and 30 ahead.
    for (auto [offset, isDrawn] : {std::pair(Vector3{0, 0, 160}, false),
                                   {{0, 0, 130}, true},
                                   {{0, 0, -40}, false},
                                   {{90, 0, 30}, false}}) {
        entrances->Transform().SetPosition(top + offset);
        player.Step();
        EXPECT_EQ(sign->Get<Canvas>()->IsEnabled(), isDrawn) << offset.z;
    }
}

TEST_F(WorldSignsTest, AHintShowsAsOftenAsItMay) {
    DriveOff();
    Vector3 top = MoveToPlateau();
    Handle<SceneObject> hint = resources.Load<Template>("Signs/Hint")->Create(top + Vector3{0, 0, 60}, {});
    hint->Get<InGameCanvasTrigger>()->timeToBePlayed = 2;
    auto opacityAt = [&](float z) {
        Vehicle().PlaceAt(top + Vector3{0, 0, z}, {});
        player.Wait(1);
        return hint->Child("Sign/Plate")->Get<CanvasGroup>()->Opacity();
    };
    // The hint stands at 60, so at 0 the car is too far off and at 40 it is 20 away. With two
    // showings allowed, the third approach must leave the plate invisible; going back to 0 in
    // between makes each approach a new one.
    for (float expected : {1, 1, 0}) {
        EXPECT_FLOAT_EQ(opacityAt(0), 0);
        EXPECT_FLOAT_EQ(opacityAt(40), expected);
    }
}

TEST_F(WorldSignsTest, NameTagAndArrow) {
    DriveOff();
    auto tag = resources.Load<Template>(PlayerInGameCanvas::templatePath)
                   ->Create(&Vehicle().Object())
                   ->Get<PlayerInGameCanvas>();
    PlayerProperties::SetMyMedal("Gold\n" + std::string(1000, 'x'));
    tag->InitializePlayerCanvas(Nembrio::Networking::myPlayer());
    // The line break becomes a space and the text is cut to 24 characters: five for "Gold " and 19
    // of the thousand x.
    EXPECT_EQ(tag->medalLabel->UnfittedText(), "Gold " + std::string(19, 'x'));
    ExperienceModule::SetPlayername("Ada");
    PlayerProperties::SetMyPlayerName("Ada");
    player.Wait(0.2);
    EXPECT_EQ(tag->nameLabel->UnfittedText(), "Ada");
    // The tag fades in between 4 and 8. At 5 it is a quarter of the way, and 8 × 0.25⁴ = 0.03125;
    // 7 mirrors that with 1 − 0.03125 = 0.96875, and 6 lies at one half.
    tag->blendDistance = {4, 8};
    for (auto [distance, opacity] :
         {std::pair(1.f, 0.f), {4, 0}, {5, 0.03125f}, {6, 0.5f}, {7, 0.96875f}, {20, 1}})
        EXPECT_FLOAT_EQ(tag->OpacityAt(distance), opacity);

    auto arrow = resources.Load<Template>("Signs/GhostArrow")->Create()->Get<GhostsArrowActivator>();
    arrow->ShowCanvas();
    // ShowCanvas alone does not bring the arrow up; it appears once the arrow is also set active.
    EXPECT_FALSE(arrow->canvas->IsActive());
    arrow->SetArrowActive(true);
    EXPECT_TRUE(arrow->canvas->IsActive());
}

TEST_F(WorldSignsTest, PrototypesTurnAsTheirManagerSays) {
    using enum UIPrototypeManager::LookAtType;
    auto manager = Create("Manager")->Add<UIPrototypeManager>();
    manager->camera = &manager->Transform();
    // The manager serves as its own camera. Turned by 90 degrees about the y axis, it looks along
    // +x.
    manager->Transform().SetPose({10, 10, 0}, Quaternion::Euler(0, 90, 0));
    Transform& thing = Create("Thing")->Add<LookAtPrototype>()->Transform();
    struct Case {
        UIPrototypeManager::LookAtType type;
        bool reverseFace, freezeX;
        Vector3 forward;
    };
    // Standard points from the thing towards the camera at (10, 10, 0), hence (1, 1, 0), and
    // freezeX takes the height out of it. The billboard faces against the camera's view, (-1, 0,
    // 0). None comes last, so it must bring the thing back to (0, 0, 1) from where the case before
    // left it.
    for (Case each : {Case{Standard, false, false, {1, 1, 0}},
                      {Standard, false, true, {1, 0, 0}},
                      {CameraFacingBilbord, false, false, {-1, 0, 0}},
                      {AxisSpecified, true, false, {1, 0, 0}},
                      {None, false, false, {0, 0, 1}}}) {
        manager->lookAtType = each.type;
        manager->reverseFace = each.reverseFace;
        manager->freezeX = each.freezeX;
        RunSeconds(0.1);
        EXPECT_LT(Angle(thing.Forward(), each.forward), 0.1f) << int(each.type);
    }
}

} // namespace
} // namespace Lotmark
