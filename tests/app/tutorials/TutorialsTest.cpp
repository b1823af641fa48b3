/*
 * Tests the tutorials from two sides. The tests on WrittenTutorials mostly build small tutorials
 * as JSON text with Step(), Flag() and Written(), hand them to StartWith(), then raise events or
 * set properties by hand and read the step number or the finished state from the handler. The test
 * on DeliveredTutorials starts the core with the game's own content and follows the names written
 * there to the windows, overlays, crates and missions they stand for. StartWith() or StartCore()
 * has to come before the handler is used.
 */
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/reflect/Value.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/UIConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/shelf/LootCrateButton.h"
#include "game/progression/tutorials/Tutorial.h"
#include "game/ui/windows/UIBackManager.h"
#include "game/world/map/worldmap/MapWindow.h"
#include "tests/app/tutorials/LessonsTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using Tutorials::TutorialOverlay;
using Handler = TutorialsHandler;

// Tutorials of the test's own, on the services alone.
class WrittenTutorials : public LessonsTest {
protected:
    // Both delivered trees are removed before the core starts, so a test has just the tutorials it
    // wrote. Leaving out the order gives an empty list.
    void StartWith(const std::string& tutorials, const std::string& order = "") {
        for (const char* delivered : {"TutorialsConfigKey", "TutorialsOrderConfigKey"})
            Nembrio::Config::ConfigTools::LoadConfig()->RemovePropertyTree(delivered);
        StartCoreWith(R"({"TutorialsConfigKey": {"tutorials": [)" + tutorials +
                      R"(]}, "TutorialsOrderConfigKey": {"tutorialsOrder": [)" + order + "]}}");
    }
    // Step("CloseOverlays") gives {"tutorialGoal": {"core_InstanceType":
    // "Tutorials.TutorialGoalCloseOverlays"}}. The ofStep text stands before another key and must
    // bring its own trailing comma; ofGoal must not, as its comma is put in here.
    static std::string Step(const std::string& goal, const std::string& ofGoal = "",
                            const std::string& ofStep = "") {
        return "{" + ofStep + R"("tutorialGoal": {)" + R"("core_InstanceType": "Tutorials.TutorialGoal)" +
               goal + "\"" + (ofGoal.empty() ? "" : ", " + ofGoal) + "}}";
    }
    // It ends with Reach(flag).
    static std::string Flag(const std::string& flag, const std::string& ofStep = "") {
        // The flag is the name of the temporary property that Reach() sets, so two steps with the
        // same flag watch the same property.
        return Step("TrackPropertyBool", R"("targetBoolValue": true, "propertyName": ")" + flag + "\"",
                    ofStep);
    }
    // As with ofStep, the text in more must end with a comma, because "tutorialNodes" follows it.
    static std::string Written(const std::string& id, const std::string& steps,
                               const std::string& more = "") {
        return R"({"ID": ")" + id + "\", " + more + R"("tutorialNodes": [)" + steps + "]}";
    }
    static void Reach(std::string_view flag) {
        Core::Data()->GetTemporaryProperty<bool>(flag)->SetValue(true);
    }
};

// Each row becomes one step of a single tutorial, so a goal is tried only once the goals before it
// have been met. The miss comes close to the goal, with a wrong value or a neighbouring event, and
// must not move the tutorial on.
TEST_F(WrittenTutorials, EachGoalWaitsForItsOwnEvent) {
    struct Row {
        std::string goal, parameters;
        std::function<void()> miss, hit;
    };
    // The property is named after the type of the value, and watching() builds its name in the
    // same way. So the int, float and string rows each get a property of their own, and the
    // spelling of typeid names does not matter.
    auto set = [](auto value) {
        return [value] {
            Core::Data()->GetTemporaryProperty<decltype(value)>(typeid(value).name())->SetValue(value);
        };
    };
    auto watching = [](auto value, const std::string& target) {
        return Format(R"("propertyName": "{0}", {1})", typeid(value).name(), target);
    };
    // The event is captured by reference and the arguments by value, so the later call raises the
    // real event after raise() has returned.
    auto raise = [](auto& event, auto... arguments) {
        return [&event, arguments...] { event.Raise(arguments...); };
    };
    // The float row limits the tolerance from both sides: 0.31 must miss a target of 0.3, while
    // 0.1f + 0.2f must hit it. Where a goal takes no parameters, the miss is a different event.
    const Row rows[] = {
        {"TrackPropertyInt", watching(0, R"("targetIntValue": 3)"), set(2), set(3)},
        {"TrackPropertyFloat", watching(0.f, R"("targetFloatValue": 0.3)"), set(0.31f), set(0.1f + 0.2f)},
        {"TrackPropertyString", watching(std::string(), R"("targetStringValue": "b")"), set(std::string("a")),
         set(std::string("b"))},
        {"ToggleCarUpgrades", R"("goalState": false)",
         raise(Garage::CraftingCarPanel::OnUpgradeModeToggle, true),
         raise(Garage::CraftingCarPanel::OnUpgradeModeToggle, false)},
        {"UnlockCrate", R"("crateID": "BigCargoCrate")",
         raise(LootCrateButton::OnCrateUnlocked, "SmallCargoCrate"),
         raise(LootCrateButton::OnCrateUnlocked, "BigCargoCrate")},
        {"EnterCarDealer", "", raise(GarageTrigger::AnyGarageEntered),
         raise(Garage::GarageCarList::OnCarDealerEnter)},
        {"MapGarageTogglePressed", "", raise(GPS::GPSManager::GPSTargetSet),
         raise(MapWindow::OnGarageTogglePressed)},
    };
    std::vector<std::string> steps;
    for (const Row& row : rows) steps.push_back(Step(row.goal, row.parameters));
    StartWith(Written("All", Join(steps, ",")));

    ASSERT_TRUE(Handler::StartTutorial("All"));
    for (int step = 0; const Row& row : rows) {
        row.miss();
        // Checked between miss and hit: row 0 expects step 0, row 1 expects step 1. A hit that did
        // nothing therefore shows up in the next row, and for the last row in
        // GetTutorialFinished(). ASSERT stops the loop, as later rows would only repeat the
        // failure.
        ASSERT_EQ(Handler::GetTutorialStep("All"), step++) << row.goal;
        row.hit();
    }
    EXPECT_TRUE(Handler::GetTutorialFinished("All"));
    EXPECT_FALSE(Handler::StartTutorial("All"));
    Expect("ID:None not found");
    EXPECT_FALSE(Handler::StartTutorial("None"));
}

TEST_F(WrittenTutorials, AValueServesOneStepAndARestartBeginsAtTheFirst) {
    StartWith(Written("Twice",
                      Flag("a", R"("overlaysOnStart": ["Tip"], )") + "," +
                          Flag("a", R"("overlaysOnStart": ["Tip"], )"),
                      R"("allowRestart": true, )"));
    // The flag is already true when the tutorial starts. That completes the first step, but the
    // second, which watches the same flag, must still wait, so the step is 1 and not the end.
    Reach("a");
    Handler::StartTutorial("Twice");
    EXPECT_EQ(Handler::GetTutorialStep("Twice"), 1);
    // Starting a tutorial that is already running leaves it at its step, even with allowRestart.
    Handler::StartTutorial("Twice");
    EXPECT_EQ(Handler::GetTutorialStep("Twice"), 1);

    // The restart goes back to step 0 and stays there, although "a" is still true from before.
    Handler::TryRestartTutorials();
    EXPECT_EQ(Handler::GetTutorialStep("Twice"), 0);
    // This overlay is created after its step has begun, and must still take control because the
    // current step names it in overlaysOnStart.
    auto late = FromText(R"(<template><object name="Tip"><TutorialOverlay ID="Tip"/></object></template>)");
    EXPECT_TRUE(late->Get<TutorialOverlay>()->HoldsControl());
    // Switching the tutorials off releases an overlay that is already up and also refuses later
    // starts.
    Handler::UserDisableTutorials();
    EXPECT_FALSE(late->Get<TutorialOverlay>()->HoldsControl());
    EXPECT_FALSE(Handler::StartTutorial("Twice"));
}

// "One" could count twice for its group, once at the step marked as completed and once at its end.
// If it did, the pair would be finished after "b", without "Two" having done anything.
TEST_F(WrittenTutorials, AGroupIsFinishedWhenEachMemberHasCountedOnce) {
    const std::string group = R"("tutorialCompletionGroup": "Pair", )";
    StartWith(Written("One", Flag("a", R"("markTutorialCompleted": true, )") + "," + Flag("b"), group) + "," +
              Written("Two", Flag("c"), group));
    Handler::StartTutorial("One");
    Handler::StartTutorial("Two");
    Reach("a");
    Reach("b");
    // "One" has run through all its steps here, yet it is not reported as finished until the other
    // member has counted too.
    EXPECT_FALSE(Handler::GetTutorialFinished("One") || Handler::GetTutorialFinished("Two"));
    Reach("c");
    EXPECT_TRUE(Handler::GetTutorialFinished("One") && Handler::GetTutorialFinished("Two"));
}

TEST_F(WrittenTutorials, ProgressThatComesLateSwitchesTheLessonsOffAgain) {
    StartWith(Written("Only", Flag("a")), R"("Only")");
    // With "Only" in the order and no progress yet, the core comes up in lesson mode: offline play
    // is forced and the mission generator is off.
    EXPECT_TRUE(Multiplayer::MultiplayerModule::Current().ForceOfflineMode);
    EXPECT_TRUE(GeneratedMissionSpawner::disableMissionGenerator);

    // Created before the progress arrives, so that the last check can tell whether the overlay is
    // still known to the handler afterwards.
    FromText(R"(<template><object name="Tip"><TutorialOverlay ID="Tip"/></object></template>)");

    using Flags = OrderedMap<std::string, bool>;
    // The value is set before the event is raised, so whoever reads the progress on that event
    // finds "Only" done.
    Core::Data()->GetProperty<Ref<Flags>>("TutorialsDone")->SetValue(Make<Flags>(Flags{{"Only", true}}));
    Core::Data()->ContainerInitializationSucceeded.Raise("Local");
    EXPECT_FALSE(Moment::IsLesson() || Multiplayer::MultiplayerModule::Current().ForceOfflineMode ||
                 GeneratedMissionSpawner::disableMissionGenerator);
    EXPECT_TRUE(Handler::GetOverlay("Tip"));
}

TEST_F(WrittenTutorials, AnOverlayPutsBackWhatItFoundAndFinishesOnce) {
    StartWith(Written("Close", Step("CloseOverlays", "", R"("overlaysOnStart": ["Tip"], )")));
    // Each kind of target comes in two states: one the overlay has to change, and one that is
    // already locked, faint or hidden. Putting everything back to "on" or "active" would give the
    // second of each pair away.
    Handle<SceneObject> screen = FromText(R"(<template><object name="Screen"><RectTransform/>
        <object name="Close"><RectTransform/><Button/></object>
        <object name="Free"><RectTransform/><Button/><Image color="1 1 1 0.8"/></object>
        <object name="Locked"><RectTransform/><Button interactable="false"/><Image color="1 1 1 0.3"/></object>
        <object name="Shown"/><object name="Hidden" active="false"/>
        <object name="Tip">
          <TutorialOverlay ID="Tip">
            <closeOverlayButtons><item value="#Close"/></closeOverlayButtons>
            <blockedButtons><item value="#Free"/><item value="#Locked"/></blockedButtons>
            <blockedImages><item value="#Free"/><item value="#Locked"/></blockedImages>
            <disabledObjects><item value="#Shown"/><item value="#Hidden"/></disabledObjects>
          </TutorialOverlay>
          <object name="Bubble"/>
        </object></object></template>)");
    // Sums up the screen in one line: "on" or "off" and the alpha for both buttons, then the names
    // of the objects that are active.
    auto look = [&] {
        std::string seen;
        for (const char* name : {"Free", "Locked"}) {
            seen +=
                Format("{0} {1:F1} ", screen->Child(name)->Get<Selectable>()->IsInteractable() ? "on" : "off",
                       screen->Child(name)->Get<Image>()->Color().a);
        }
        for (const char* name : {"Shown", "Hidden", "Tip/Bubble"})
            seen += screen->Child(name)->IsActive() ? name : "";
        return seen;
    };
    TutorialOverlay& overlay = *screen->GetBelow<TutorialOverlay>();
    int finishes = 0;
    Subscription counting = overlay.onFinished.Add([&] { ++finishes; });
    // Stopping an overlay that has not begun must not touch the targets; just its own bubble is
    // hidden. The counter is already attached, so a finish raised here would break the count of 1
    // below.
    overlay.StopOverlay();
    EXPECT_EQ(look(), "on 0.8 off 0.3 Shown");

    Handler::StartTutorial("Close");
    overlay.BeginOverlay();
    // Free is blocked and its alpha goes from 0.8 to 0.4, but Locked keeps its 0.3 and is not
    // raised to 0.4. Shown is hidden and the bubble appears.
    EXPECT_EQ(look(), "off 0.4 off 0.3 Tip/Bubble");
    // The second press finds the overlay already closed and must not raise onFinished again.
    for (int i = 0; i < 2; ++i) screen->Child("Close")->Get<Nembrio::UI::Button>()->Press();
    EXPECT_EQ(look(), "on 0.8 off 0.3 Shown");
    EXPECT_EQ(finishes, 1);
    EXPECT_TRUE(Handler::GetTutorialFinished("Close"));
}

TEST_F(WrittenTutorials, ElementsFindTheirPlaces) {
    StartCore();
    const char* text = R"(<template><object name="Screen"><RectTransform/>
        <object name="Places"><object name="Off" active="false"/><object name="On"/></object>
        <object name="Tip"><RectTransform/><MoveToGPSTutorial targetTransform="#Places"/></object>
        <object name="Foot"><RectTransform/><RepositionTutorialElement/></object></object></template>)";
    // The first round runs with the settings as they come and expects no offset. The end of its
    // body adds this machine to the list, so the second screen, built anew from the same text,
    // expects -134.
    for (float offset : {0.f, -134.f}) {
        Handle<SceneObject> screen = FromText(text);
        RunSeconds(0.4);
        // Off is the first of the places but inactive, so Tip has to end up below On.
        EXPECT_TRUE(screen->Child("Places/On/Tip"));
        EXPECT_EQ(screen->Child("Foot")->Get<RectTransform>()->AnchoredPosition().y, offset);
        // The list holds the model of whatever machine runs the test, so the result does not
        // depend on a particular device.
        UIBackManager::Config()->safeAreaHorizontalBottomOffsetDevices = {Device::Get<Machine>().Model()};
    }
}

using DeliveredTutorials = LessonsTest;

// Collects every window template by its key first, then checks the hints and the tutorials against
// that map. A misspelt name in the content fails here, with the tutorial and step named by
// SCOPED_TRACE.
TEST_F(DeliveredTutorials, NameOnlyWhatIsThere) {
    std::map<std::string, Ref<Template>> windows;
    StartCore();
    for (const Path& file : std::filesystem::recursive_directory_iterator("content")) {
        std::string path = file.lexically_relative("content").string();
        if (!path.ends_with(".template.xml")) continue;
        // Everything from the first dot on is cut off: "ui/Shop.template.xml" is loaded as
        // "ui/Shop". A dot in a folder name would cut the path too early.
        Ref<Template> designed = resources.Load<Template>(path.substr(0, path.find('.')));
        for (const auto& window : designed->Root().GetAllBelow<Nembrio::UI::Window>(true))
            windows[window->Key()] = designed;
    }
    std::vector<std::string> overlays;
    for (const auto& overlay : windows.at("TutorialHints")->Root().GetAllBelow<TutorialOverlay>(true)) {
        overlays.push_back(overlay->ID);
        const auto& hint = *overlay->Object().GetBelow<Tutorials::TutorialHint>(true);
        // Must be an ASSERT: with an unknown key, windows[hint.window] below would insert an empty
        // entry and then be used as a template.
        ASSERT_TRUE(windows.contains(hint.window)) << hint.window;
        EXPECT_TRUE(hint.target.empty() || windows[hint.window]->Root().FindBelow(hint.target))
            << hint.target;
    }
    // Goals are of different types, so the field is looked up by name, and a type without it gives
    // an empty text. The cast holds only while a field of that name is a std::string in each goal
    // type that has one.
    auto textOf = [](Described& goal, std::string_view name) {
        const Field* field = goal.GetClass().FindField(name);
        return field ? *static_cast<std::string*>(field->At(goal.Data())) : "";
    };
    for (const std::string& id : Handler::GetTutorialNames()) {
        SCOPED_TRACE(id);
        const Tutorials::Tutorial& tutorial = *Handler::GetTutorial(id);
        // These checks read as "if a name is given, it must be found"; an empty name passes.
        EXPECT_TRUE(tutorial.nextTutorialToLoad.empty() || Handler::GetTutorial(tutorial.nextTutorialToLoad));
        EXPECT_TRUE(!Handler::TutorialHaveCustomLevel(id) ||
                    LevelsConfigHelper::GetMission(tutorial.optionalLevelToLoad));
        EXPECT_TRUE(!Handler::TutorialHavePlacement(id) ||
                    MiscConfigNode::Config()->GetSpawnPoint(tutorial.carSpawnPosition));
        for (const auto& step : tutorial.tutorialNodes) {
            SCOPED_TRACE(step->nodeName);
            // The goal is dereferenced below, so a step without one has to end the test here.
            ASSERT_TRUE(step->tutorialGoal && !step->nodeName.empty());
            for (const std::string& overlay : step->overlaysOnStart)
                EXPECT_EQ(std::ranges::count(overlays, overlay), 1) << overlay;
            std::string window = textOf(*step->tutorialGoal, "windowName"),
                        crate = textOf(*step->tutorialGoal, "crateID"),
                        mission = textOf(*step->tutorialGoal, "missionID");
            EXPECT_TRUE(window.empty() || windows.contains(window));
            EXPECT_TRUE(crate.empty() || LootHandler::GetCrate(crate));
            EXPECT_TRUE(mission.empty() || LevelsConfigHelper::GetMission(mission));
        }
    }
}

} // namespace
} // namespace Lotmark
