/*
 * Fills two shelves of slots with the crates that LootHandler holds, and keeps their clocks
 * running. Initialize collects the slots, and each opening binds the current records to them by
 * position. The slots call back here to start, unlock or replace a crate, so that saving and the
 * refresh of the neighbours happen in one place. Which slot gets selected is decided later, when
 * the window's elements are enabled.
 */
#include "game/progression/crates/shelf/LootWindow.h"

#include "engine/base/Clock.h"
#include "engine/render/Curtain.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/shelf/LootCrateButton.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::MultiplayerModule;
using Nembrio::Log;

DESCRIBE(LootWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(topShelfTransform).FIELD(bottomShelfTransform).FIELD(curtain);
    c.FIELD(socialCrateText).FIELD(cargoCrateText).FIELD(freeSocialCrateText).FIELD(freeCargoCrateText);
    c.FIELD(disabledCrateColor).FIELD(videoVariantKey);
    c.METHOD(AddCratesCheat).METHOD(AddDiamonds).METHOD(SkipTimeMinutes).METHOD(ShowStore);
}

void LootWindow::Initialize() {
    ModalWindow::Initialize();
    // Top shelf first, then bottom: RefreshCrates counts on this order.
    buttons = topShelfTransform->GetAllBelow<LootCrateButton>(true);
    std::ranges::copy(bottomShelfTransform->GetAllBelow<LootCrateButton>(true), std::back_inserter(buttons));
    // Has to be set before a crate is bound, as the slots use the window while they draw
    // themselves.
    for (const Handle<LootCrateButton>& button : buttons) button->lootWindow = this;
    LootHandler::GiveSocialCrateLocked(LootHandler::freeSocialID, true);
    LootHandler::GiveCargoCrateLocked(LootHandler::freeCargoID, true);
}

void LootWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    RefreshCrates();
    // Selecting is put off until OnElementEnabled, after the slots have their crates.
    selectsAnew = true;
}

void LootWindow::OnShown() {
    ModalWindow::OnShown();
    curtain->SetEnabled(true);
    bool knowsTime = Core::GetService<Nembrio::ServerDateTimeService>()->WasReceived();
    // Stays open with a connection and a known server time, or for a new player even without them.
    // Otherwise it closes and explains why.
    if ((MultiplayerModule::HasInternet() && knowsTime) || Moment::isNewPlayer) return;
    Hide();
    UIPopup::Show(
        "NoInternetConnection", true, [] { MultiplayerModule::Disconnect(); }, [] { Core::RequestBack(); });
}

void LootWindow::OnElementEnabled() {
    ModalWindow::OnElementEnabled();
    // The flag is used up here, so enabling the elements again does not move the player's
    // selection unless it was asked for anew.
    if (std::exchange(selectsAnew, false)) SelectMostUrgent();
}

void LootWindow::OnWillHide() {
    ModalWindow::OnWillHide();
    curtain->SetEnabled(false);
}

// A crate that opens, else one that can be started, else any.
void LootWindow::SelectMostUrgent() {
    auto urgency = [](const Handle<LootCrateButton>& button) {
        return button->CanBeOpened() ? 3 : button->CanBeStarted() ? 2 : button->Occupied() ? 1 : 0;
    };
    // Among equals the first wins: urgencies 1, 3, 2, 3 select the second slot. If the highest is
    // 0, the shelf is empty and nothing is selected.
    auto most = std::ranges::max_element(buttons, {}, urgency);
    if (most != buttons.end() && (*most)->Occupied()) (*most)->Get<Selectable>()->Select();
}

void LootWindow::OnFrame() {
    if (Clock::UnscaledTime() < updateTimeInterval) return;
    // Holds the time of the next update, not a length. At 12.3 it becomes 13, so updates keep to
    // whole seconds and do not drift with the frames.
    updateTimeInterval = std::floor(Clock::UnscaledTime()) + 1;
    for (const Handle<LootCrateButton>& button : buttons) {
        // A running slot also has a crate, which RefreshTime needs.
        if (button->IsRunning()) button->RefreshTime();
    }
}

// Slot and crate are paired by index: social crates, the free social one, cargo crates, the free
// cargo one. With 3 social crates, the free one goes to index 3 and cargo starts at 4. The slots
// in the scene must follow the same order, because a slot without unlockTime treats whatever it
// gets as free.
void LootWindow::RefreshCrates() {
    LootHandler::Shelf crates = LootHandler::SocialCratesLocked();
    crates.push_back(LootHandler::FreeSocialCrateLocked());
    std::ranges::copy(LootHandler::CargoCratesLocked(), std::back_inserter(crates));
    crates.push_back(LootHandler::FreeCargoCrateLocked());
    // The shorter list sets the end, so surplus slots or crates are left out.
    for (std::size_t i = 0; i < std::min(buttons.size(), crates.size()); ++i)
        buttons[i]->ApplyCrateToSlot(crates[i]);
}

// To be called whenever a crate starts or finishes its wait, since that decides whether others can
// be started.
void LootWindow::CheckUnlockButtons() {
    for (const Handle<LootCrateButton>& button : buttons) button->RefreshStartButton();
}

void LootWindow::AddCrate(const std::string& crateID) {
    LootHandler::GiveCrateLocked(crateID);
    LootHandler::SaveNow();
    RefreshCrates();
}

// Changes and saves the record but does not redraw; the caller has to refresh its slot.
void LootWindow::UnlockCrate(LootCrateLocked& crate) {
    crate.SkipUnlockTime();
    crate.skippedAmount = 0;
    LootHandler::SaveNow();
}

// False means that nothing was started and the player has been told why. On true the start is
// already saved, and the calling slot still has to redraw.
bool LootWindow::StartUnlockingCrate(LootCrateLocked& crate) {
    if (LootHandler::IsAnyCrateOnTimer(crate.crateID)) {
        UIPopup::Show("CrateAlreadyUnlocking");
        UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), CrateNiceName(crate.crateID));
        LootCrateButton::ShowInPopup(crate.crateID);
        return false;
    }
    crate.StartUnlocking();
    LootHandler::SaveNow();
    return true;
}

std::string LootWindow::CrateNiceName(std::string_view crateID) const {
    return Core::Localization()->GetString(LootHandler::IsSocial(crateID) ? socialCrateText : cargoCrateText);
}

std::string LootWindow::FreeCrateNiceName(std::string_view crateID) const {
    return Core::Localization()->GetString(LootHandler::IsSocial(crateID) ? freeSocialCrateText
                                                                          : freeCargoCrateText);
}

void LootWindow::AddCratesCheat() {
    // Each kind has its own limit, so a full social shelf does not keep the cargo crate away.
    if (!LootHandler::GiveSocialCrateLocked("")) Log::Info("Social crates limit reached.");
    if (!LootHandler::GiveCargoCrateLocked("")) Log::Info("Cargo crates limit reached.");
    RefreshCrates();
}

void LootWindow::AddDiamonds() {
    Core::Store()->AddCurrency(MiscConfigNode::DiamondsCurrencyName, 100);
}

void LootWindow::SkipTimeMinutes(int minutes) {
    for (const Handle<LootCrateButton>& button : buttons) {
        if (!button->IsRunning()) continue;
        // Slightly less than full minutes: 5 takes off int(299.5) = 299 seconds, not 300.
        button->BoundCrate()->DecreaseUnlockTime(int(minutes * 59.9));
        button->RefreshTime();
    }
}

void LootWindow::ShowStore() {
    Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Packs);
}

} // namespace Lotmark
