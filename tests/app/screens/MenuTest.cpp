#include "engine/base/Text.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/ILanguage.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {
namespace {

using MenuTest = DeviceTest;

TEST_P(MenuTest, LeadsToTheLanguagesAndThroughADrive) {
    Begin([] { Core::Localization()->SetActiveLanguage("French"); });
    player.Inspect("MainMenu");
    player.Press("Langue");
    player.Inspect("LanguageWindow");
    player.Press("Deutsch");
    player.Press("back");
    player.WaitFor("MainMenu");
    EXPECT_TRUE(player.Sees("Sprache"));
    EXPECT_FALSE(player.Sees("Deutsch"));

    player.Press("Drive");
    player.Inspect("DriveHud");
    player.Press("Pause");
    player.WaitFor("PauseWindow");
    player.Press("PauseWindow/Box/Menu");
    player.WaitFor("MainMenu");
}

TEST_P(MenuTest, WhatCannotBePressedSaysWhy) {
    auto failureOf = [&](const char* control) -> std::string {
        try {
            player.Press(control);
        } catch (const PlayerFailure& failure) {
            return failure.what();
        }
        return "";
    };
    Begin();
    player.WaitFor("MainMenu");
    EXPECT_TRUE(failureOf("Nothing").starts_with("there is no control Nothing"));
    EXPECT_TRUE(failureOf("Music").starts_with("Music is hidden"));
    engine::scenes.FindObject("Sound")->Get<engine::Selectable>()->SetInteractable(false);
    EXPECT_TRUE(failureOf("Sound").starts_with("Sound is locked"));
    player.Back();
    player.WaitFor("Dialog1");
    std::string covered = failureOf("Drive");
    EXPECT_TRUE(covered.starts_with("Drive is covered by") && engine::Contains(covered, "/Shade\n"))
        << covered;
}

INSTANTIATE_TEST_SUITE_P(, MenuTest, EveryDevice(), DeviceName);

} // namespace
} // namespace Lotmark
