/*
 * Runs the small debugging components in a bare scene to see that they do their work and tidy up
 * after themselves. Place puts each on an object of its own; a test then sets its fields as a
 * tester would, lets the scene run for a moment and reads the outcome.
 */
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Scene.h"
#include "tests/support/CoreTest.h"
#include "tools/debug/spare/BatchTesting.h"
#include "tools/debug/spare/DebugTemplateSwitcher.h"
#include "tools/debug/spare/FeatureProbes.h"
#include "tools/debug/spare/LandingSpotEditor.h"

namespace Working {

using namespace engine;

namespace {

class AidsTest : public Nembrio::CoreTest {
protected:
    template <class Aid>
    static Handle<Aid> Place() {
        return scenes.Active()->Create("Aid")->Add<Aid>();
    }
    static Ref<Template> Bench() { return resources.Load<Template>("Town/Prop/Bench"); }
};

TEST_F(AidsTest, TestObjectsComeOneAtATime) {
    StartCore();
    auto switcher = Place<DebugTemplateSwitcher>();
    // The list is still empty here, so the call must do nothing and leave no active template.
    switcher->LoadNextTemplate();
    EXPECT_FALSE(switcher->activeTemplate);
    switcher->templatesToSwitch = {Bench(), Bench(), Bench()};
    switcher->releaseBeforeLoading = true;
    // The index moves on before loading and wraps: from 0 to 1, 2 and back to 0. One child each
    // time shows that the former object was released first.
    for (int expected : {1, 2, 0}) {
        // The flag is picked up while the scene runs, hence the short run before the check.
        switcher->loadNextTemplate = true;
        RunSeconds(0.1);
        EXPECT_EQ(switcher->index, expected);
        EXPECT_EQ(switcher->Object().Children().size(), 1u);
    }
    switcher->releaseBeforeLoading = false;
    switcher->LoadNextTemplate();
    RunSeconds(2.2);
    EXPECT_FALSE(switcher->activeTemplate);

    auto batch = Place<BatchTesting>();
    batch->testTemplate = Bench();
    auto buttons = Place<ToggleFps>();
    RunSeconds(0.1);
    buttons->Renew();
    buttons->Batch();
    buttons->Reset();
    auto spot = Place<LandingSpotEditor>();
    spot->meshRenderer = Bench()->Create()->GetBelow<Renderer>();
    // A handle of its own is needed, because the editor removes itself together with the preview
    // and can't be asked afterwards.
    Handle<Renderer> preview = spot->meshRenderer;
    RunSeconds(0.1);
    EXPECT_TRUE(batch->objectToChange && batch->Object().Children().empty());
    EXPECT_FALSE(spot || preview);
}

TEST_F(AidsTest, ProbesReadDatesSnowAndMissions) {
    StartCore();
    std::string logged;
    Subscription reading = LineLogged.Add([&](const LogLine& line) { logged = line.text; });
    auto dates = Place<DateParserTest>();
    dates->useCustomCulture = true;
    dates->DateTimeParseInvariant();
    // Logged lines reach the subscriber through work posted to the main thread: flush first, then
    // run what was posted, or the text is still empty.
    FlushLog();
    RunPosted();
    EXPECT_EQ(logged, "11/10/2021 20:47:27");

    auto snow = Place<TestAdButton>();
    // The first toggle lowers the snow to 0.64, the second brings it back to 1.
    for (float expected : {0.64f, 1.0f}) {
        snow->ToggleIntensity();
        EXPECT_EQ(snow->material->GetFloat(PropertyId::Of("_Snow")), expected);
    }

    auto missions = Place<MissionTester>();
    RunSeconds(0.1);
    // With no mission loaded the field holds the word "null", not an empty text.
    EXPECT_EQ(missions->lastLoadedMission, "null");
}

} // namespace

} // namespace Working
