/*
 * Has the plug-in manager ask its questions through dialogs drawn on the screen and answers them
 * with each device. Answers come back through three static events, which all write into one list.
 * A test shows a question, steps until it stands, answers, and compares what Told hands over.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The questions that partners ask the player.
class Popups : public DeviceTest {
protected:
    Popups() {
        PM::Surroundings::Permit();
        StartCore();
        RunUntil([] { return PM::PluginManager::IsPluginManagerReady(); });
        // Exchanged only after the manager is ready: with these dialogs from the beginning, that
        // notice would stand here waiting for a player.
        Device::Use<Dialogs>(dialogs); // the notice of the first start has been accepted
        auto note = [this](const std::string& text) { told.push_back(text); };
        clicking = PM::PluginManager::PopupButtonClickEvent.Add(note);
        typing = PM::PluginManager::PromptWithOneFieldFinishedEvent.Add(note);
        cancelling = PM::PluginManager::PromptCancelledEvent.Add([this] { told.push_back("cancelled"); });
    }

    // Waits until no dialog is open and then steps twice more, so that a late or repeated answer
    // still gets into the list. The list is emptied as it is taken, and each check sees only what
    // came since the last.
    std::vector<std::string> Told() {
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Step(2);
        return std::exchange(told, {});
    }

    ScreenDialogs dialogs;
    std::vector<std::string> told;
    // Declared after the list, and so destroyed before it: the handlers write into the list
    // through this.
    Subscription clicking, typing, cancelling;
};

INSTANTIATE_TEST_SUITE_P(, Popups, EveryDevice(), DeviceName);

using Answers = std::vector<std::string>;

} // namespace

TEST_P(Popups, AnAnswerIsToldOnce) {
    PM::PluginManager::ShowPopup("A new version", "Do you want it?", PM::Texts{"Later", "Now"});
    player.Step(3);
    player.Press("Now");
    EXPECT_EQ(Told(), Answers{"Now"});
    PM::PluginManager::ShowPopup("A title of sixty letters, which is more than most ever have.",
                                 "It is there.", "Good");
    player.Step(3);
    player.Press("Good");
    EXPECT_EQ(Told(), Answers{"Good"});
}

TEST_P(Popups, WhatIsTypedStaysOutOfTheLog) {
    // Collects from before the first prompt until after the second, so the text is also looked for
    // in what is logged later.
    LogCollector log;
    PM::PluginManager::ShowPrompt("Your code", "It stands on the card.", "code", false);
    player.Step(3);
    player.Type("Field", "swordfish");
    EXPECT_EQ(Told(), Answers{"swordfish"});
    PM::PluginManager::ShowPrompt("Your code", "It stands on the card.", "code", false);
    player.Step(3);
    // With keys the prompt is left by going back, with the other devices by its button. Both ways
    // must end in the same event, with no text told.
    bool hasKeys = GetParam() == InputDevice::Keyboard || GetParam() == InputDevice::Gamepad;
    hasKeys ? player.Back() : player.Press("NO");
    EXPECT_EQ(Told(), Answers{"cancelled"});
    for (const LogLine& line : log.Take()) EXPECT_EQ(line.text.find("swordfish"), std::string::npos);
}

} // namespace Lotmark
