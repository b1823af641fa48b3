/*
 * Follows the graphics tier from its choice to its effects. The first tests start the game with
 * frames of a given length and see which tier the benchmark picks, whether the next start
 * remembers it, and what happens when the measurement fails. Others read rules for classes of
 * devices from text and check that scene components and materials obey them when the class
 * changes. The last one compares pictures of a level, to see that a tier leaves no trace once
 * another has been set.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/Curtain.h"
#include "engine/render/GivenShaders.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/drawing/Painter.h"
#include "engine/scene/Template.h"
#include "game/common/benchmark/Benchmark.h"
#include "game/common/benchmark/BenchmarkingConfig.h"
#include "game/common/benchmark/ResultSaver.h"
#include "game/common/performance/DeviceCatalogues.h"
#include "game/common/performance/DisabledFunctionalityParams.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/flow/levels/Chunk.h"
#include "game/flow/states/StartState.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using namespace Benchmarking;
using namespace Performance;

class TiersTest : public FlowTest {
protected:
    static bool IsAtStart() {
        // The state can be active while the switch to it is still going on, so both are asked.
        return As<StartState>(Core::States()->Active()) && !Core::States()->IsSwitchingState();
    }
    // Whether it has measured on the way.
    bool StartAt(double framesPerSecond) {
        // Measuring has to be permitted before the game begins.
        Benchmark::canMeasure = true;
        Begin();
        bool hasMeasured = false;
        while (!IsAtStart()) {
            // Each frame is told how long it took, for instance 0.005 seconds at 200 a second, so
            // the grade does not hang on the machine that runs the test.
            RunFrames(1, 1 / framesPerSecond);
            // A cap of 300 without vertical sync behind an open curtain is the sign of a
            // measurement. It lasts for some frames only, so one sighting is kept until the end.
            hasMeasured |= Clock::FrameRateCap() == 300 && !Screen::HasVerticalSync() && !Curtain::IsClosed();
        }
        return hasMeasured;
    }
    static const std::string& Tier() { return PerformanceConfigNode::CurrentTier().ID; }
};

TEST_F(TiersTest, TheFirstStartMeasuresAndTheSecondRemembers) {
    // Switched on first, because the measurement runs without it and the check below wants it
    // back.
    Screen::SetVerticalSync(true);
    EXPECT_TRUE(StartAt(200));
    EXPECT_EQ(Tier(), "High");
    EXPECT_NEAR(ResultSaver::ReadRecord("FPS"), 200, 0.1);
    EXPECT_TRUE(Screen::HasVerticalSync());
    // 44 and 46 lie on either side of a border between two grades. 299 and 900 show that the
    // highest grade has no upper end there.
    for (auto [rate, grade] :
         {std::pair{44, "Lowest"}, {46, "Low"}, {100, "Medium"}, {299, "Ultra"}, {900, "Ultra"}})
        EXPECT_EQ(Config::BenchmarkingConfig::Get()->BenchmarkParameters[0].MarkOf(float(rate)), grade);

    StopCore();
    // At 30 frames a second a new measurement would give the lowest grade, since 44 already does.
    // The distance of 600 below shows that the old result was used.
    EXPECT_FALSE(StartAt(30));
    PressDrive();
    WaitForLevel();
    EXPECT_EQ(Camera::Main()->far, 600);
    EXPECT_EQ(scenes.Find<ChunksLoader>()->ViewDistance(), 600);

    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    // Set in the middle of a level, with the menu open: the camera and the loaded chunks have to
    // follow without a new start.
    PerformanceConfigNode::SetTier("Lowest");
    player.Wait(5);
    EXPECT_EQ(Camera::Main()->far, 150);
    const Vector3 here = PlayersCar::Vehicle()->Transform().Position();
    // A chunk may stay loaded a little beyond the view of 150, up to 165.
    for (const auto& chunk : scenes.FindAll<Chunk>())
        EXPECT_TRUE(!chunk->IsLoaded() || Distance(chunk->position, here) <= 165);
}

TEST_F(TiersTest, ABenchmarkWithoutADriverAndAnUnknownGradeLeadToTheLowest) {
    // An empty scene takes the place of the benchmark, so nothing in it can measure.
    AddContent("Benchmark/Benchmark.scene.xml", "<scene/>");
    // A stored mark that is no known grade must not be taken for a result.
    ResultSaver::SaveMark("FPS", "Turbo");
    Expect("could not be measured");
    StartAt(60);
    EXPECT_EQ(Tier(), "Lowest");
    EXPECT_FALSE(ResultSaver::IsBenchmarkDone());
}

TEST_F(TiersTest, AMeasurementThatThrowsLeavesNoGrade) {
    // The first measurement in the list succeeds and the second throws, as its object has no
    // camera. A frame at 10 a second lasts 0.1 seconds, longer than the 0.05 that the first one
    // needs.
    AddContent("Benchmark/Benchmark.scene.xml",
               R"(<scene><object name="B"><MeasurementCPU parameterID="RAM" duration="0.05"/>
        <Benchmark><benchmarkMeasurements><item value="."/><item value="Blind"/></benchmarkMeasurements></Benchmark>
        <object name="Blind"><MeasurementGPU parameterID="FPS"/></object></object></scene>)");
    Expect("has no camera");
    StartAt(10);
    EXPECT_EQ(Tier(), "Lowest");
    // The value of the first is stored, but one value does not make the benchmark done.
    EXPECT_TRUE(preferences.Has("BENCHMARK_VALUE_RAM"));
    EXPECT_FALSE(ResultSaver::IsBenchmarkDone()) << "the next start takes it again";
}

TEST_F(TiersTest, TheBenchmarkSceneHasTheLoadThatItsGradesAssume) {
    Benchmark::canMeasure = true;
    Begin();
    player.WaitUntil("the measurement", [] { return Clock::FrameRateCap() == 300 && !Curtain::IsClosed(); });
    player.Wait(1);
    // Set to zero after the wait, so that the frames before the picture do not count. Between
    // 190,000 and 310,000 triangles are accepted.
    Painter::triangles = 0;
    player.Picture("services/benchmark");
    EXPECT_NEAR(Painter::triangles, 250'000, 60'000);
}

TEST_F(TiersTest, RulesAreReadAndChooseTheSlowestClassThatSuffices) {
    StartCore();
    // Turbo is no class and drops out, which leaves two. Medium names cars twice and the later
    // value, 4, holds, as the check after the change of class shows. The parts that make no sense
    // do not spoil the rest.
    auto rule = DisabledFunctionalityParams::ParseFromString(
        "classes = Fast @cars:9; Turbo @cars:99; Medium @cars:1 @cars:4 @x | devices = CLEAR | a=b=c");
    ASSERT_TRUE(rule && rule->classParams.size() == 2 && rule->clearDeviceSettings);
    EXPECT_EQ(rule->GetValueForCurrentClass()->at("cars"), "9");
    // With nothing usable in the text there is no rule at all, rather than an empty one.
    EXPECT_FALSE(DisabledFunctionalityParams::ParseFromString("devices = Toaster | @ = ;"));
    EXPECT_TRUE(DisabledFunctionalityParams::ParseFromString("devices=Undefined")
                    ->Applies(DevicePerformanceClass::Slow));
    // Three names stand after Slow and two are kept. They are parted by semicolons, so the comma
    // belongs to a name.
    EXPECT_EQ(PerformanceClassRecord::ParseFromString("Slow = iPad1; Toaster; A1,2 | Turbo = iPad2")
                  .at(0)
                  .deviceTypes.size(),
              2);

    auto glass = Make<Material>(), wall = Make<Material>();
    GivenShaders::Give(*glass, "Standard");
    // The mode is set before the class changes, since the shader that replaces this one is the
    // transparent kind.
    glass->Set(PropertyId::Of("_Mode"), 3.f);
    GivenShaders::Give(*wall, "lit");
    scenes.Active()->Create("Both")->Add<MeshRenderer>()->SetMaterials({glass, wall});
    // Medium_Slow has no entry in the rule, so that of Medium answers. The same call exchanges the
    // shader of the glass and leaves the wall alone.
    DevicePerformance::SetPerformanceClass(DevicePerformanceClass::Medium_Slow);
    EXPECT_EQ(rule->GetValueForCurrentClass()->at("cars"), "4");
    EXPECT_EQ(GivenShaders::NameOf(*glass), "Custom/Unlit/Transparent");
    EXPECT_EQ(GivenShaders::NameOf(*wall), "lit");
}

TEST_F(TiersTest, SceneComponentsFollowTheirRules) {
    StartCore();
    AddContent("Adapting.template.xml", R"(<template><object name="All">
        <Camera/><DisableSkyboxOnDevices disabledPerformanceClass="Medium_Fast"/><FogController/>
        <ChangeQualitySettings><qualityClass><item devicePerformance="Fast" qualitySettingName="Ultra"/></qualityClass></ChangeQualitySettings>
        <ChangeLightingOnTargetPerformance functionality="LIGHTING">
          <perClassParams><item devicePerformanceClass="Fast" lightingType="DYNAMIC"/></perClassParams>
          <lightingObjects><item lightingType="STATIC" lightingObject="Baked"/></lightingObjects>
        </ChangeLightingOnTargetPerformance>
        <object name="Baked"/><object name="Costly"><DestroyOnSpecifiedDevices performanceClass="Medium"/></object>
        <object name="Moving"><ClipPlayer/><DestroyAnimOnSpecifiedDevices performanceClass="Fast"/></object>
        </object></template>)");
    Handle<SceneObject> all = resources.Load<Template>("Adapting")->Create();
    RunFrames();
    // Up to here no class has been set, so the object for static light is still there.
    EXPECT_TRUE(all->Child("Baked")->IsActiveSelf());
    EXPECT_EQ(SceneLook::Active().fogEnd, 100);
    // The class found here is treated as Fast: quality goes to Ultra, the clip player is removed,
    // and dynamic light switches off the object that is listed for static light.
    DevicePerformance::InitPerformance();
    EXPECT_EQ(Quality::Current().name, "Ultra");
    EXPECT_FALSE(all->Child("Moving")->Get<ClipPlayer>());
    EXPECT_FALSE(all->Child("Baked")->IsActiveSelf());
    EXPECT_EQ(all->Get<Camera>()->clearMode, ClearMode::Sky);
    // The skybox rule names Medium_Fast, yet it must also hold for Medium, so it reaches further
    // than the class it names.
    DevicePerformance::SetPerformanceClass(DevicePerformanceClass::Medium);
    RunFrames();
    EXPECT_EQ(all->Get<Camera>()->clearMode, ClearMode::Color);
    EXPECT_FALSE(all->Child("Costly"));
}

using LongTierPictures = TiersTest;

TEST_F(LongTierPictures, ATierLeavesNothingToTheNext) {
    DriveOff();
    // The tier is set before the level starts, so the level is built under it. The pixels are
    // copied out, which keeps the first picture for all later comparisons.
    auto pictureOn = [&](const std::string& tier) {
        PerformanceConfigNode::SetTier(tier);
        Play("level00");
        player.Wait(3);
        player.Picture("tiers/" + tier);
        Ref<Texture> picture = Screen::Capture();
        return std::vector(picture->Pixels().begin(), picture->Pixels().end());
    };
    const auto first = pictureOn("Lowest");
    // The share of the picture that is clearly another. Birds, people and cars are never the same twice.
    auto changeOn = [&](const std::string& tier) {
        const auto now = pictureOn(tier);
        double changed = 0;
        // Compares the green channel alone and counts a pixel if it differs by more than 8. Both
        // pictures must have the same size, as one index serves both.
        for (std::size_t i = 0; i < now.size(); ++i) changed += std::abs(now[i].g - first[i].g) > 8;
        return changed / double(now.size());
    };
    // Passes through the other tiers first, so that whatever they leave behind can add up.
    for (const char* tier : {"Low", "Medium", "Ultra"}) pictureOn(tier);
    // High must differ from the first picture by more than a twentieth, which proves that the
    // comparison can see a tier. Back on Lowest, less than a fiftieth may differ.
    EXPECT_GT(changeOn("High"), 0.05);
    EXPECT_LT(changeOn("Lowest"), 0.02); // people who stand there move
}

} // namespace
} // namespace Lotmark
