/*
 * Builds small scenes from text and checks that each spare component has its effect: painting,
 * drawing, placement, measuring, networking, baked light, a camera, videos and benchmark labels. A
 * test creates the objects, lets frames pass where the component needs them, raises an event or
 * presses a key if it listens for one, and reads the result from the objects around it. BoxesWith
 * serves the components that work on renderers below them.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SceneLook.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/benchmark/ResultSaver.h"
#include "game/spare/MembershipTransfer.h"
#include "game/spare/MovementHelper.h"
#include "game/spare/MultiplayerGameAdjuster.h"
#include "game/spare/MultiplayerSpawnPoint.h"
#include "game/spare/VideoPerInterval.h"
#include "tests/support/CoreTest.h"

#include <set>

namespace Lotmark {
namespace {

using namespace engine;

// Components for designers that no delivered scene needs yet.
class ScenePartsTest : public Nembrio::CoreTest {
protected:
    static constexpr const char* twoBoxes =
        R"(<object name="A"><MeshHolder/><MeshRenderer><materials><item value="Materials/Main"/></materials></MeshRenderer></object>
           <object name="B" position="4 0 0"><MeshHolder/><MeshRenderer><materials><item value="Materials/Main"/></materials></MeshRenderer></object>)";

    // An object with these components, and two boxes below it.
    Handle<SceneObject> BoxesWith(const std::string& components) {
        // The object starts inactive because the components work on what is below them once they
        // are active, and the meshes are only given in the next step. The true there also finds
        // holders on inactive objects.
        Handle<SceneObject> boxes = FromText("<template><object name='Boxes' active='false'>" + components +
                                             twoBoxes + "</object></template>");
        for (const auto& holder : boxes->GetAllBelow<MeshHolder>(true)) holder->SetMesh(Mesh::Cube());
        boxes->SetActive(true);
        RunFrames(2);
        return boxes;
    }
    static MeshRenderer& Box(const Handle<SceneObject>& boxes, std::string_view name) {
        return *boxes->Child(name)->Get<MeshRenderer>();
    }
};

TEST_F(ScenePartsTest, PaintWhatIsBelowThem) {
    Handle<SceneObject> random = BoxesWith("<RandomColorMaterialPropertyBlock/>");
    std::set<float> reds;
    // Switching the object off and on draws a new colour. Of five draws at least four must differ,
    // which leaves room for one chance repeat.
    for (int i = 0; i < 5; ++i) {
        reds.insert(Box(random, "A").Overrides().GetColor(PropertyId::Of("_Color")).r);
        random->SetActive(false);
        random->SetActive(true);
    }
    EXPECT_GT(reds.size(), 3u);

    Handle<SceneObject> glossy =
        BoxesWith("<ChangeMaterialPropertyBlock floatPropertyName='_Gloss' value='0.7'/>");
    EXPECT_EQ(Box(glossy, "B").Overrides().GetFloat(PropertyId::Of("_Gloss")), 0.7f);
    // The gloss is an override on the renderer, so the box still shares its material with the
    // first group. MaterialReplacement below does the opposite and gives each box a material of
    // its own.
    EXPECT_EQ(Box(glossy, "A").SharedMaterial(), Box(random, "A").SharedMaterial());

    Handle<SceneObject> apart = BoxesWith("<MaterialReplacement sourceMaterial='Materials/Main'/>");
    EXPECT_NE(Box(apart, "A").SharedMaterial(), Box(apart, "B").SharedMaterial());
}

TEST_F(ScenePartsTest, ChangeHowThingsAreDrawn) {
    Handle<SceneObject> sign = FromText(R"(<template><object name="Sign"><RectTransform/><Canvas/>
        <CustomRenderQueue comparison="3"/><object name="Picture"><RectTransform/><Image/></object></object></template>)");
    Handle<Image> picture = sign->GetBelow<Image>();
    EXPECT_EQ(picture->MaterialInUse()->GetFloat(PropertyId::Of("_DepthCompare")), 3);
    // An image without the component must not be drawn with the altered material.
    EXPECT_NE(picture->MaterialInUse(),
              FromText("<template><object><RectTransform/><Image/></object></template>")
                  ->Get<Image>()
                  ->MaterialInUse());
}

TEST_F(ScenePartsTest, StandWhereTheirRuleSays) {
    Handle<SceneObject> car =
        FromText(R"(<template><object name="Car" position="5 1 2" rotation="0 90 0" scale="2 2 2">
        <RigidBody usesGravity="false"/><ExposeRigidbodyVelocity/>
        <object name="Shadow"><BlobShadowController/></object>
        <object name="Origin" position="3 3 3"><ResetTransformAtStart/></object></object></template>)");
    RunFrames();
    // Ten above the car in the world and looking straight down, although the car itself is turned
    // and scaled.
    EXPECT_LT(Distance(car->Child("Shadow")->Transform().Position(), Vector3(5, 11, 2)), 1e-4f);
    EXPECT_LT(Distance(car->Child("Shadow")->Transform().Forward(), Vector3::Down()), 1e-4f);
    EXPECT_LT(Distance(car->Child("Shadow")->Transform().Up(), Vector3(-1, 0, 0)), 1e-4f);
    EXPECT_LT(car->Child("Origin")->Transform().Position().Length(), 1e-4f);
}

TEST_F(ScenePartsTest, MeasurePropsForTheTools) {
    Handle<SceneObject> prop = FromText(R"(<template><object name="Prop">
        <BoxCollider centre="1 2 3"/><ColliderMovementHelper/>
        <object name="Ball"><SphereCollider centre="0 4 0"/><SphereColliderMovementHelper/></object></object></template>)");
    EXPECT_EQ(prop->Get<ColliderMovementHelper>()->ColliderCenter(), Vector3(1, 2, 3));
    EXPECT_EQ(prop->Child("Ball")->Get<SphereColliderMovementHelper>()->ColliderCenter(), Vector3(0, 4, 0));
    prop->Get<MovementHelper>()->SetRotationY(30);
    EXPECT_LT(Angle(prop->Transform().LocalRotation(), Quaternion::Euler(0, 30, 0)), 0.1f);
    // 7.4 / 5 is 1.48 and goes down to one step, 7.6 / 5 is 1.52 and goes up to two. A step of 0
    // yields 0 in place of a division by zero.
    for (auto [input, step, rounded] : {std::tuple{7.4f, 5.f, 5.f}, {7.6f, 5.f, 10.f}, {7.4f, 0.f, 0.f}})
        EXPECT_EQ(MovementHelper::Round(input, step), rounded) << input << " " << step;

    auto boxes = BoxesWith("<ChildRendererMovementHelper/>")->Get<ChildRendererMovementHelper>();
    boxes->CalculateBounds();
    // Unit cubes at x = 0 and x = 4 reach from -0.5 to 4.5, so the size is 5 and the centre lies
    // at 2; the offset leads from there back to the object.
    EXPECT_EQ(boxes->rendererBounds.size, Vector3(5, 1, 1));
    EXPECT_EQ(boxes->boundsOffset, Vector3(-2, 0, 0));
}

TEST_F(ScenePartsTest, ReadTheirObjectForARoom) {
    using namespace Multiplayer;
    // A number in brackets becomes the index; a name without brackets, or without a number in
    // them, gives 0.
    for (auto [name, index] :
         {std::pair{"MultiplayerSpawnPoint (3)", 3}, {"MultiplayerSpawnPoint", 0}, {"x (a)", 0}}) {
        auto point = Create(name)->Add<MultiplayerSpawnPoint>();
        point->SetIndexBasedByName();
        EXPECT_EQ(point->index, index) << name;
    }
    Handle<SceneObject> car = Create("Car");
    auto view = car->Add<Nembrio::Networking::NetworkingView>();
    EXPECT_EQ(car->CreateChild("Seat")->Add<MembershipTransfer>()->networkingView, view);
    auto adjuster = Create()->Add<MultiplayerGameAdjuster>();
    adjuster->enableDebugMode = true;
    EXPECT_EQ(adjuster->GetCompressedDebug(), Vector3(1, -1, 0));
    EXPECT_EQ(adjuster->GetCompressedData().y, 16);
}

TEST_F(ScenePartsTest, SwitchTheBakedLightByKey) {
    FromText(R"(<template><object name="Light"><CustomLightmapSwitcher startAsNight="true"
        daylightColor="Pictures/Ui/round" nightlightColor="Pictures/Ui/panel"/></object></template>)");
    RunFrames();
    auto shown = [] { return SceneLook::Active().bakedLights.at(0).color->Path(); };
    EXPECT_EQ(shown(), "Pictures/Ui/panel");
    // The scene starts at night, so d comes first to make a change visible. Each key is held over
    // a frame and released before the next one is pressed.
    for (auto [key, picture] : {std::pair{'d', "Pictures/Ui/round"}, {'n', "Pictures/Ui/panel"}}) {
        DeviceEvents::KeyDown(Key(key));
        RunFrames();
        DeviceEvents::KeyUp(Key(key));
        EXPECT_EQ(shown(), picture);
    }
}

TEST_F(ScenePartsTest, FilmWhileALevelRuns) {
    Handle<Camera> camera = FromText(R"(<template><object name="Stage"><Camera enabled="false"/>
        <DisableCameraWhenFinished/></object></template>)")
                                ->Get<Camera>();
    // The camera starts disabled, so it takes the event below to turn it on.
    RunFrames();
    GameplayEvents::LevelLoaded.Raise();
    EXPECT_TRUE(camera->IsEnabled());
    GameplayEvents::GameFinished.Raise();
    EXPECT_FALSE(camera->IsEnabled());
}

TEST_F(ScenePartsTest, ShowAVideoAfterEveryThirdLevel) {
    StartCore();
    auto timer = Create()->Add<VideoPerInterval>();
    timer->videoKey = "videoForCrate";
    RunFrames();
    std::string shown;
    int level = 0;
    Subscription watching = Core::Adverts()->Videos().PlaybackWillStart.Add(
        [&](const std::string&) { shown += std::to_string(level); });
    // The callback holds level by reference and so notes during which level a video started. The
    // request is made before LevelLoaded is raised. The expected 147 means levels 1, 4 and 7: the
    // first, then every third.
    for (level = 1; level <= 7; ++level) {
        timer->TryShowAfterLevelLoaded();
        GameplayEvents::LevelLoaded.Raise();
        RunSeconds(10);
    }
    EXPECT_EQ(shown, "147");
}

TEST_F(ScenePartsTest, TellWhatTheBenchmarkFound) {
    StartCore();
    // The result is saved before the labels are made, so that they find it. One reader shows the
    // grade for 120, the other the number itself, each after the label's own text.
    Benchmarking::ResultSaver::SaveResult("FPS", 120);
    for (auto [reader, text] :
         {std::pair{"ExampleMarkRead", "Machine: Medium"}, {"ExampleResultRead", "Machine: 120"}}) {
        Handle<SceneObject> label =
            FromText(std::string("<template><object name='L'><RectTransform/><Label text='Machine: '/><") +
                     reader + " parameterID='FPS'/></object></template>");
        EXPECT_EQ(label->Get<Nembrio::UI::Label>()->Text(), text);
    }
}

} // namespace
} // namespace Lotmark
