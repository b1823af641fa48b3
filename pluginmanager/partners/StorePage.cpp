/*
 * Connects the buttons of two simulated screens, a store page and a running game, to what they do.
 * A press on Install or Remove changes the shared SimulatedApps record, and ShowButtons then sets
 * the buttons from that record, so the page keeps no installed flag of its own. Each frame handles
 * Escape first and then keeps one button selected.
 */
#include "pluginmanager/partners/StorePage.h"

#include "framework/ui/localization/Translation.h"
#include "pluginmanager/partners/SimulatedApps.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::Translate;

void StorePage::OnOpened() {
    PartnerScreen::OnOpened();
    SimulatedApps& apps = SimulatedApps::Get();
    install = SetButton(Root().FindBelow("Install"), [&, this] {
        apps.SetInstalled(game.id, true);
        ShowButtons();
    });
    remove = SetButton(Root().FindBelow("Remove"), [&, this] {
        apps.SetInstalled(game.id, false);
        ShowButtons();
    });
    open = SetButton(Root().FindBelow("Open"), [&, this] { apps.Open(game.id); });
    SetButton(Root().FindBelow("Back"), [this] { Close(); });
    ShowButtons();
}

void StorePage::OnFrame() {
    if (EscapeWasTyped()) return Close();
    PartnerScreen::OnFrame();
    // ShowButtons leaves either install or open active, so the selection moves to the other one
    // when a press hides the button that had it.
    KeepSelected(install->IsActive() ? install : open);
}

void StorePage::ShowButtons() {
    bool isInstalled = SimulatedApps::Get().IsInstalled(game.id);
    install->Object().SetActive(!isInstalled);
    open->Object().SetActive(isInstalled);
    remove->Object().SetActive(isInstalled);
}

void RunningGame::OnOpened() {
    PartnerScreen::OnOpened();
    SetText("Sentence", Translate("partners.runsNow", true));
    back = SetButton(Root().FindBelow("Back"), [this] { Close(); });
}

void RunningGame::OnFrame() {
    if (EscapeWasTyped()) return Close();
    PartnerScreen::OnFrame();
    KeepSelected(back);
}

} // namespace partners
