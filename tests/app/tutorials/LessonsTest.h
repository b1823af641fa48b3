/*
 * Plays the lessons by asking one question over and over: what is there to do on the screen now.
 * Task() turns the game state, the open windows and the loaded mission into a name, WaitForTask()
 * waits until that name is not empty, and Do() carries it out and waits until the name changes.
 * GoOnUntil() repeats this pair up to a given task. An empty name means that nothing can be done
 * yet, as during a change of state or under the loading cover.
 */
#pragma once

#include "engine/physics/Collider.h"
#include "game/common/Moment.h"
#include "game/flow/states/LoadingCover.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/progression/tutorials/overlays/TutorialHintsWindow.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"
#include "game/world/triggers/GarageTrigger.h"
#include "tests/app/career/Solutions.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {

// A new player, who does only what the screens say.
class LessonsTest : public OfferTest {
protected:
    LessonsTest() { hasLessons = true; }

    static Tutorials::TutorialHintsWindow& Hints() {
        return *Core::UI()->GetWindow<Tutorials::TutorialHintsWindow>();
    }
    // The id is that of the overlay above the hint, not of the hint itself. Without a hint it is
    // empty, which Task() passes on as nothing to do.
    static std::string HintShown() {
        engine::Handle<Tutorials::TutorialHint> hint = Hints().ShownHint();
        return hint ? hint->GetAbove<Tutorials::TutorialOverlay>()->ID : "";
    }
    static GarageTrigger& Door(std::string_view name) {
        for (const auto& door : engine::scenes.FindAll<GarageTrigger>()) {
            if (door->Object().Name() == name) return *door;
        }
        throw std::logic_error("no door " + std::string(name));
    }

    // A page ("Welcome"), "Name", "Result", a lesson's mission after its green light, or the id of a hint.
    std::string WaitForTask() {
        std::string task;
        // The condition stores what it reads, so the name returned is the one that ended the wait,
        // not a later reading.
        player.WaitUntil(
            "something to do", [&] { return !(task = Task()).empty(); }, 20);
        return task;
    }
    void Do(const std::string& task) {
        if (TutorialsHandler::MissionIsTutorial(task))
            Win(player, driver);
        else if (task == "DriveToDealer")
            StopAtDealer();
        else
            Press(task);
        // Runs before the wait, so a test can look at the game right after the action, while the
        // old task may still be showing.
        if (justDid) justDid(task);
        // Without this wait, GoOnUntil() could read the same task again and do it twice. An empty
        // name ends the wait too.
        player.WaitUntil(
            "the end of " + task, [&] { return Task() != task; }, 10);
    }
    // Returns with this task before him.
    void GoOnUntil(std::string_view last) {
        for (std::string task; (task = WaitForTask()) != last;) Do(task);
    }
    void StartAndGoOnUntil(std::string_view last) {
        Begin();
        PressDrive();
        GoOnUntil(last);
    }

    // The scenes of a level would outlast the services.
    void End() {
        // Copied before StopCore(), because the names are needed for unloading after it.
        std::vector<LevelSceneData> ofLevel;
        if (LevelsConfigHelper::LoadedMission())
            ofLevel = LevelsConfigHelper::LoadedMission()->levelData.scenesToReload;
        StopCore();
        for (const LevelSceneData& scene : ofLevel) engine::scenes.Unload(scene.sceneName);
        RunFrames(2);
    }

    std::function<void(const std::string&)> justDid;

private:
    // The first match wins: tutorial pages come before the name and result windows, then a
    // lesson's mission, then hints.
    std::string Task() const {
        if (Core::States()->IsSwitchingState() || LoadingCover::IsUp()) return "";
        auto takesInput = [](const char* key) {
            auto window = Core::UI()->GetWindow(key);
            return window && window->IsEnabled();
        };
        if (takesInput("UITutorialWindow")) {
            for (const char* page : {"Welcome", "Parking", "Rules", "Town"}) {
                auto window = Core::UI()->GetWindow<Nembrio::UI::Window>("UITutorialWindow");
                if (window->Object().FindBelow(page)->IsActive()) return page;
            }
            return "Passed"; // without a page for the next lesson
        }
        if (takesInput("UINameGeneratorWindow")) return "Name";
        if (takesInput("UIEndgameScreen")) return "Result";
        const engine::Ref<LotmarkMission>& level = LevelsConfigHelper::LoadedMission();
        // A loaded lesson mission never falls through to the hints; before its start and during
        // the countdown the answer is empty.
        if (level && TutorialsHandler::MissionIsTutorial(level->Identifier()))
            return level->IsStarted() && !Moment::isCountingDown ? level->Identifier() : "";
        return Core::UI()->GetWindow("TutorialHints") ? HintShown() : "";
    }

    void Press(const std::string& task) {
        const std::map<std::string, std::string> choices = {
            {"Name", "UINameGeneratorWindow/Box/Buttons/Apply"},
            {"Result", "Continue"},
            {"ChooseBay", "Bay2"},
            {"TakeColour", "Color2"}};
        if (task == "Result" || task == "ChooseBay") player.Wait(3.2); // until they take a press
        // Names in the table use their fixed path even while a hint is shown. Other tasks press
        // the first control of the hint, or "Go" when there is none.
        if (choices.contains(task)) return player.Press(choices.at(task));
        engine::Handle<Tutorials::TutorialHint> hint = Hints().ShownHint();
        const bool hasKeys = player.Device() == engine::InputDevice::Keyboard ||
                             player.Device() == engine::InputDevice::Gamepad;
        if (hint && hasKeys && hint->binding == "Cancel") return player.Back();
        player.Press(hint ? hint->FindControls()->front()->Object().Path() : "Go");
    }

    void StopAtDealer() {
        driver.speed = 15;
        // The drive may end as soon as the cover is up. The condition is cleared afterwards, so
        // that it does not carry over to the next use of this driver, such as Win().
        driver.leavesWheel = [] { return LoadingCover::IsUp(); };
        driver.Follow({Car()->Transform().Position(), Door("Dealer").Transform().Position()});
        driver.leavesWheel = nullptr;
    }
};

} // namespace Lotmark
