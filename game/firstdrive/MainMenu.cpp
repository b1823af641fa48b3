/*
 * Runs the main menu: it refreshes both texts before the window is shown, and its registered
 * methods start the drive, open the settings windows or quit. A back request reaches the same
 * Quit, but only through a question that is answered with yes.
 */
#include "game/firstdrive/MainMenu.h"

#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/firstdrive/Odometer.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(MainMenu) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(title).FIELD(distance);
    c.METHOD(Drive).METHOD(ShowLanguages).METHOD(ShowSound).METHOD(Quit);
}

void MainMenu::OnWillShow() {
    StandardWindow::OnWillShow();
    title->SetTextDirectly(application.name);
    // Read anew at each showing, because a drive in between raises the total.
    Odometer::Show(*distance);
}

void MainMenu::Drive() {
    // Further presses are ignored while a switch of states is running.
    if (!Core::States()->IsSwitchingState())
        Core::States()->SwitchState(MiscConfigNode::Config()->GarageStateName);
}

void MainMenu::ShowLanguages() {
    Core::UI()->ShowWindow("LanguageWindow");
}

void MainMenu::ShowSound() {
    Core::UI()->ShowWindow("SoundWindow");
}

void MainMenu::Quit() {
    application.Quit();
}

void MainMenu::ProcessBackRequest() {
    // The position of "yes" in the list of answers below, counted from 0; the two must change
    // together.
    constexpr int yes = 1;
    auto dialog = Core::UI()->PredefinedWindows().MessageDialogWindow();
    dialog->Show("firstDrive.quit", "firstDrive.quitQuestion", {"no", "yes"}, {this, [this](int answer) {
                                                                                   if (answer == yes) Quit();
                                                                               }});
}

} // namespace Lotmark::FirstDrive
