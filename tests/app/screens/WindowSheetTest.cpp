/*
 * Opens window after window, captures each in four languages and joins the captures into one sheet
 * with a row per window. The start screen, the town and the garage are visited in this order,
 * because each stage starts where the one before left the game. Windows that need content are
 * opened by code made for them; the remaining hidden ones are then shown as they are. The captures
 * wait in memory until the end, when the sheet is put together and written.
 */
#include "engine/base/Files.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Quality.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "framework/ui/windows/Window.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/cars/GarageSlots.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/progression/crates/LootHandler.h"
#include "game/screens/menus/UITutorialWindow.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/cameras/UIFailScreen.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::UI::Window;

// Every window of the game on one picture, build/play/pictures/windows.png: in English, German, Arabic and
// Japanese beside each other.
class LongWindowSheet : public OfferTest {
protected:
    LongWindowSheet() {
        Quality::Set(0);
        Screen::SetWorldScale(0.5f);
        Screen::SetResolution(width, height, false);
    }

    // As the screen is, or as it is once `open` has run.
    void Take(const std::string& name, const std::function<void()>& open = nullptr) {
        // Each call adds four pictures and a row holds four, so with 8 pictures taken the next
        // window is row 3. The number of languages and perRow must stay equal.
        std::cout << Format("row {0}: {1}\n", int(pictures.size()) / perRow + 1, name);
        for (const char* language : {"English", "German", "Arabic", "Japanese"}) {
            Core::Localization()->SetActiveLanguage(language);
            // Opened afresh for each language, so that text filled in by code is made in that
            // language. Without `open`, the window stays up and must translate itself.
            if (open) open();
            player.Wait(2.5);
            pictures.push_back(Screen::Capture());
            // Hides by name, so when `open` is given the name must be the key of the window it
            // opens.
            if (open) Core::UI()->GetWindow(name)->Hide();
            player.Wait(1);
        }
        Core::Localization()->SetActiveLanguage("English");
        seen.insert(name);
    }

    // Those that no code has to fill first.
    void TakeOthersOfThisState() {
        for (const Handle<Window>& window : Core::UI()->GetWindows<Window>()) {
            // Windows already taken are skipped, which is why this runs after those that need
            // content. Visible ones are left alone too.
            if (window && window->IsHidden() && !seen.contains(window->Key()))
                Take(window->Key(), [&] { window->Show(); });
        }
    }

    void TakeStartScreen() {
        Take("UIStartScreen");
        Take("Dialog", [] {
            Core::UI()->PredefinedWindows().MessageDialogWindow()->Show(
                "loading.failed", "loading.failedText", {"ok"}, nullptr);
        });
        Take("UIPopupWindow", [] { UIPopup::Show("ExitGame"); });
        Take("UIGameplaySettings", [] { Core::UI()->ShowWindow("UIGameplaySettings"); });
    }

    void TakeTown() {
        Take("UIGameplayButtonsHUD");
        StartMission("bakery-run");
        WinIn(50);
        Take("UIEndgameScreen");
        Continue();
        // Windows that open by themselves after the mission would otherwise lie over the next
        // captures.
        CloseWhatOpensByItself();
        Take("UIMissionPanel", [] { Trigger("patrol").TriggerRemotely(); });
        Take("UIMissionReqNotMetPanel", [] { Trigger("first-fare").TriggerRemotely(); });
        Take("UILootOpenWindow", [] { LootHandler::OpenCrate("BigCargoCrate"); });
        Take("UIFailScreen", [] {
            auto window = Core::UI()->GetWindow<OrbitingFollowCamera::UIFailScreen>();
            window->SetText("UIFailScreenDefaultFail");
            window->Show();
        });
        for (int page = 0; page < 5; ++page) {
            Take("UITutorialWindow", [page] {
                auto window = Core::UI()->GetWindow<UITutorialWindow>();
                // The panel of the page before is still showing and has to go before the next one
                // is filled. Page 0 has none before it.
                if (page > 0) window->HideTutorialStep(page - 1);
                window->Populate(page);
                window->Show();
            });
        }
        Take("UICarChangeWindow",
             [] { scenes.FindAll<ChangeCarOnGameplay>(true).front()->SetCarChangeWindow(); });
        for (std::string_view key :
             {Multiplayer::ConnectionWindows::Disconnected, Multiplayer::ConnectionWindows::NoInternet}) {
            Take(std::string(key), [key] { Multiplayer::ConnectionWindows::Show(key); });
        }
        TakeOthersOfThisState();
        scenes.Find<UISidePanel>()->Extend();
        Take("UISidePanel");
    }

    void TakeGarage() {
        Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
        CloseWhatOpensByItself();
        // Each button leads one window deeper and the window is left open, since the next button
        // lies in it. The first entry has no button because opening the garage shows its window
        // already.
        for (auto [button, window] : {std::pair{"", "GarageWindow"},
                                      {"Bay1", "UICarFocusWindow"},
                                      {"Customise", "CarCustomizePanel"},
                                      {"Rims", "UIPartPanel"}}) {
            if (*button) player.Press(button);
            player.WaitFor(window);
            Take(window);
        }
        // Goes back up through the same windows, waiting for each, until the garage window with
        // the dealer's button is reached.
        for (const char* window : {"CarCustomizePanel", "UICarFocusWindow", "GarageWindow"}) {
            player.Back();
            player.WaitFor(window);
            player.Wait(1.6);
        }
        player.Press("Dealer");
        player.WaitFor("UICarDealerWindow");
        Take("UICarDealerWindow");
        TakeOthersOfThisState();
    }

    void CloseWhatOpensByItself() {
        // The windows come after a delay, so their absence means something only after this wait.
        // The milestones are closed first, then the daily reward is claimed.
        player.Wait(5);
        if (Shows("UIMilestonesWindow")) player.Back(), player.Wait(3);
        if (Shows("DailyRewardsWindow")) player.Press("Claim"), player.Wait(3);
    }

    void Save() {
        // Rounds up, so that a row begun is a full row: 9 pictures need 3 rows.
        const int rows = (int(pictures.size()) + perRow - 1) / perRow;
        Texture sheet(perRow * width, rows * height, {0, 0, 0, 255});
        for (int i = 0; i < int(pictures.size()); ++i) {
            // Rows are counted from the bottom of the texture, so the first picture goes to the
            // highest offset. With 3 rows, picture 5 lies in column 1 of the second row, at x 800
            // and y 450.
            sheet.SetPixels(i % perRow * width, (rows - 1 - i / perRow) * height, width, height,
                            pictures[i]->Pixels());
        }
        // The folder lies beside the running program, whatever the working directory is. The link
        // read here exists on Linux.
        const Path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
        EXPECT_TRUE(WriteBytes(folder / "windows.png", WritePng(sheet)));
    }

private:
    static constexpr int width = 800, height = 450, perRow = 4;
    std::vector<Ref<Texture>> pictures;
    std::set<std::string> seen;
};

TEST_F(LongWindowSheet, EveryWindowInFourLanguages) {
    Begin([] {
        OpenCareerUpTo("patrol");
        for (const char* car : {"hatch", "saloon", "police", "bus"}) Core::Store()->UnlockStoreItem(car);
        Garage::GarageSlots{{"hatch"}, {false}}.Save();
    });
    player.WaitFor("UIStartScreen");
    player.Picture("windows"); // which opens the display
    TakeStartScreen();
    player.Press("Play");
    WaitForLevel();
    TakeTown();
    TakeGarage();
    Save();
}

} // namespace
} // namespace Lotmark
