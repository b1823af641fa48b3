/*
 * Runs one slot of the shelf: LootWindow binds a crate record to it, and the looks and the effect
 * of a press follow from that record and from isUnlocked. RefreshTime is where a wait is found to
 * be over; it sets isUnlocked, redraws and raises the event. Presses lead to starting, opening,
 * paying or watching a video, with popups in between whose text a routine renews each second.
 * Records are changed in place, and the window or LootHandler saves them.
 */
#include "game/progression/crates/shelf/LootCrateButton.h"

#include "engine/base/DateTime.h"
#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/shelf/LootWindow.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::MultiplayerUtils;

DESCRIBE(LootCrateButton) {
    c.Base<Component>().FIELD(timerButton).FIELD(openButton).FIELD(emptyHint);
    c.FIELD(unlockTime).FIELD(startUnlockButton);
    c.FIELD(timeToUnlockInitial).FIELD(timeToUnlockLeft).FIELD(crateName).FIELD(crateImage);
    c.METHOD(PressedChestIcon).METHOD(PressedFreeChestIcon);
}

namespace {

constexpr const char* waitingPopup = "CrateNotAvailableYet";

// "1h 5m 3s", "5m 3s".
std::string WaitInWords(int seconds) {
    // 3903 seconds give 3903 / 3600 = 1, 65 % 60 = 5 and 3903 % 60 = 3. Below an hour the first
    // number is left out.
    std::string hours = ToText(seconds / 3600), minutes = ToText(seconds / 60 % 60),
                rest = ToText(seconds % 60);
    return seconds >= 3600 ? Core::Localization()->GetStringFormat("crates.longWait", {hours, minutes, rest})
                           : Core::Localization()->GetStringFormat("crates.wait", {minutes, rest});
}

} // namespace

// A free crate counts as started without its flag being looked at.
bool LootCrateButton::Activated() const {
    return crate && (IsFreeCrate() || crate->activated);
}

bool LootCrateButton::CanBeStarted() const {
    return crate && !Activated() && !LootHandler::IsAnyCrateOnTimer(crate->crateID);
}

bool LootCrateButton::BlockedByTutorial() const {
    return IsFreeCrate() && Moment::IsLesson();
}

bool LootCrateButton::IsVideoAvailable() const {
    // New players get no videos here, whatever is available.
    return !Moment::isNewPlayer && Multiplayer::MultiplayerModule::HasInternet() &&
           Core::Adverts()->Videos().IsAvailable(lootWindow->videoVariantKey);
}

std::string LootCrateButton::NiceName() const {
    return IsFreeCrate() ? lootWindow->FreeCrateNiceName(crate->crateID)
                         : lootWindow->CrateNiceName(crate->crateID);
}

// Looks

void LootCrateButton::ApplyCrateToSlot(Ref<LootCrateLocked> record) {
    // Binding the same record again leaves an open popup alone, so a plain refresh of the shelf
    // does not close it.
    if (record != crate && popupUpdate.IsRunning()) {
        StopPopupUpdate();
        UIPopup::Hide(); // it asks about a crate that a patch took away
    }
    crate = std::move(record);
    // Not taken from the record: Refresh below works it out again, and so raises OnCrateUnlocked
    // once more for a started crate whose time is already over.
    isUnlocked = false;
    Get<Selectable>()->SetInteractable(Occupied());
    emptyHint->SetActive(!Occupied());
    crateImage->Object().SetActive(Occupied());
    crateName->Object().SetActive(Occupied());
    if (crate) {
        if (Ref<Sprite> picture = LootHandler::CrateShelfImage(crate->crateID))
            crateImage->SetSprite(picture);
        crateName->SetText(crate->crateID);
    }
    if (crate && timeToUnlockInitial) {
        int minutes = crate->timeToUnlockInitial;
        // Whole units only: 45 shows as 45 minutes, 180 as 3 hours, and minutes beyond a full hour
        // are dropped.
        minutes < 60 ? timeToUnlockInitial->SetText("crates.minutes", ToText(minutes))
                     : timeToUnlockInitial->SetText("crates.hours", ToText(minutes / 60));
    }
    Refresh();
}

void LootCrateButton::Refresh() {
    // RefreshTime may call Refresh in turn. It has set isUnlocked by then, so IsRunning is false
    // and the nesting ends after one level.
    if (IsRunning()) RefreshTime();
    bool isHeldBack = BlockedByTutorial();
    timerButton->SetActive(IsRunning() && !isHeldBack);
    openButton->SetActive(CanBeOpened());
    // The full length of the wait shows until the crate is started; from then on the timer takes
    // its place.
    if (unlockTime) unlockTime->SetActive(crate && !Activated() && crate->timeToUnlockInitial > 0);
    RefreshStartButton();
    crateImage->SetShine(CanBeOpened());
    crateImage->SetGrey(isHeldBack);
    crateImage->SetColor(isHeldBack ? lootWindow->disabledCrateColor : Color::White());
}

void LootCrateButton::RefreshStartButton() {
    if (startUnlockButton) startUnlockButton->SetActive(CanBeStarted());
}

// Needs a crate in the slot. The time left may be negative, so the text is held at zero.
// Everything after the early return happens once per binding, when the wait is first seen to be
// over.
void LootCrateButton::RefreshTime() {
    int left = crate->TimeToUnlockLeft();
    timeToUnlockLeft->SetTextDirectly(ToText(TimeSpan::FromSeconds(std::max(left, 0)), R"(hh\:mm\:ss)"));
    if (isUnlocked || left >= 1) return;
    isUnlocked = true;
    crate->skippedAmount = 0;
    Refresh();
    // A crate that is done no longer holds up the others, so their start buttons may have to
    // appear.
    lootWindow->CheckUnlockButtons();
    // The event gets its own copy of the id, which stays valid even if a listener has this slot
    // filled anew.
    OnCrateUnlocked.Raise(std::string(crate->crateID));
}

void LootCrateButton::ShowInPopup(std::string_view crateID) {
    Ref<Sprite> icon = LootHandler::CrateIcon(crateID);
    if (!icon) return;
    UIPopup::Image().SetSprite(icon);
    UIPopup::PrimaryImage().SetSprite(icon);
}

// Presses

void LootCrateButton::PressedChestIcon() {
    if (!crate) return;
    if (!Activated()) return StartUnlocking();
    // Brings isUnlocked up to date first, so that a wait that ran out since the last tick opens
    // the crate and does not offer a paid skip.
    RefreshTime();
    isUnlocked ? PressedOpen(false) : PressedUnlock();
}

void LootCrateButton::PressedFreeChestIcon() {
    if (!crate) return;
    RefreshTime();
    if (!isUnlocked) return ShowWaitingPopup();
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::Crate;
    PressedWatchAdd("Acquiring rewards", {this, [this] { PressedOpen(true); }});
}

void LootCrateButton::StartUnlocking() {
    // The window refuses, with a popup, while another crate is in the way; then nothing here
    // changes.
    if (!lootWindow->StartUnlockingCrate(*crate)) return;
    OnCrateStartUnlocking.Raise(std::string(crate->crateID));
    Refresh();
    // The other slots lose their start buttons where this crate now blocks them.
    lootWindow->CheckUnlockButtons();
}

void LootCrateButton::PressedOpen(bool replaceWithNew) {
    // Holds the record while the slot is emptied. Emptying comes before opening, so a second press
    // finds no crate and returns above, and a running popup update is stopped.
    Ref<LootCrateLocked> opened = crate;
    if (!opened) return;
    ApplyCrateToSlot(nullptr);
    lootWindow->SelectAnewOnReturn();
    LootHandler::OpenLockedCrate(opened);
    // A free crate is followed at once by a new one of the same id; AddCrate saves it and
    // refreshes the shelf.
    replaceWithNew ? lootWindow->AddCrate(opened->crateID) : lootWindow->RefreshCrates();
}

// The wait

void LootCrateButton::PressedUnlock() {
    // Without a price for skipping there is nothing to sell, so the player is just told to wait.
    // UpdatePopup relies on this check when it takes the price with value().
    if (!LootHandler::CalculateTimeSkip(0)) return ShowWaitingPopup();
    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    // With a limit of 2, the video is offered at counts 0 and 1 and no longer at 2.
    bool hasVideo = crate->skippedAmount < misc->LootCratePartialSkipLimit && IsVideoAvailable();
    std::string popup = hasVideo ? "SkipCrateAd" : "SkipCrate";
    UIPopup::Show(popup, true, {this, &LootCrateButton::TryUnlock}, {this, &LootCrateButton::StopPopupUpdate},
                  {this, &LootCrateButton::PartialSkipPressed});
    if (hasVideo)
        UIPopup::Button3Label().SetText(UIPopup::Button3LocaleKey(),
                                        Core::Localization()->GetString(misc->LootCratePartialSkipString));
    ShowInPopup(crate->crateID);
    // Only one routine may write to the popup, so an earlier one is stopped before the next
    // starts.
    StopPopupUpdate();
    popupUpdate = Start(UpdatePopup(popup, UIPopup::MessageLocaleKey()));
}

void LootCrateButton::ShowWaitingPopup() {
    UIPopup::Show(waitingPopup, true, {this, &LootCrateButton::StopPopupUpdate});
    UIPopup::Title().SetText(UIPopup::TitleLocaleKey(), NiceName());
    ShowInPopup(crate->crateID);
    StopPopupUpdate();
    popupUpdate = Start(UpdatePopup(waitingPopup, UIPopup::MessageLocaleKey()));
}

// The strings are taken by value because the routine outlives the call that starts it. It ends
// when the slot is empty, no popup is left or the wait is over. While a different popup is on
// display it leaves the text alone but still watches the time.
Routine LootCrateButton::UpdatePopup(std::string popup, std::string messageKey) {
    while (crate && !UIPopup::Displayed().empty()) {
        int left = crate->TimeToUnlockLeft();
        if (left <= 0) {
            UIPopup::Hide(popup);
            RefreshTime();
            co_return;
        }
        if (UIPopup::Displayed() == popup && popup == waitingPopup) {
            UIPopup::Message().SetText(messageKey, WaitInWords(left), NiceName());
        } else if (UIPopup::Displayed() == popup) {
            // Priced by whole minutes: 125 seconds left are charged as 2. The result is kept so
            // that TryUnlock takes the price the player last saw.
            skipCost = LootHandler::CalculateTimeSkip(left / 60).value();
            UIPopup::Message().SetText(messageKey, WaitInWords(left));
            UIPopup::Button1Label().SetText(UIPopup::Button1LocaleKey(), ToText(skipCost));
        }
        co_await RealSeconds(1);
    }
}

void LootCrateButton::TryUnlock() {
    StopPopupUpdate();
    // Checked before paying, so a wait that has just ended costs nothing.
    RefreshTime();
    if (isUnlocked) return; // it was quicker than the player
    if (Core::Store()->GetCurrencyCount(MiscConfigNode::DiamondsCurrencyName) < skipCost)
        return UIPopup::Show("SkipCrateFunds", true,
                             [] { Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Diamonds); });
    // The crate is unlocked only after the Diamonds have been taken; if that fails, it keeps its
    // wait.
    if (!Core::Store()->TryReduceCurrency(MiscConfigNode::DiamondsCurrencyName, skipCost)) return;
    lootWindow->UnlockCrate(*crate);
    // UnlockCrate changes just the record; this makes the slot notice it.
    RefreshTime();
}

void LootCrateButton::PartialSkipPressed() {
    StopPopupUpdate();
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::crate_skip_timer;
    PressedWatchAdd("Skipping time", {this, &LootCrateButton::SkipPartly});
}

void LootCrateButton::SkipPartly() {
    // Counted before RefreshTime, which sets the count back to 0 if this skip ends the wait.
    ++crate->skippedAmount;
    // The setting is in minutes: 30 takes off 1800 seconds.
    crate->DecreaseUnlockTime(MiscConfigNode::Config()->LootCratePartialSkipTime * 60);
    RefreshTime();
    LootHandler::SaveNow();
    // If time is still left, the offer comes back with a new price, and without the video once the
    // limit is reached.
    if (!isUnlocked && IsActive()) PressedUnlock();
}

// Videos

void LootCrateButton::PressedWatchAdd(const char* reconnectText, Delegate<void()> finished) {
    using Result = Nembrio::Advertisements::VideoPlaybackResult;
    if (BlockedByTutorial()) return UIPopup::Show("FinishTutorialFirst");
    Analytics::ExponeaReporterModule::Current().adData.enumType = Analytics::AdType::Video;
    if (!IsVideoAvailable()) {
        Analytics::ExponeaReporterModule::ReportAd();
        return ShowVideoFailed();
    }
    auto ended = [this, finished, pressed = crate](const std::string&, Result result) {
        // The slot may have been given another crate during the video. The result then belongs to
        // none on display and is dropped.
        if (crate != pressed) return;
        if (result == Result::Finished) return finished();
        result == Result::Canceled ? ShowVideoCancelled() : ShowVideoFailed();
    };
    MultiplayerUtils::ChangeReconnectText(reconnectText);
    Core::Adverts()->Videos().Show(lootWindow->videoVariantKey, {this, ended});
}

// A free crate opens all the same; a wait is no shorter.
void LootCrateButton::ShowVideoFailed() {
    if (IsFreeCrate()) {
        UIPopup::Show("VideoAdFailed", true, {this, [this] { PressedOpen(true); }});
        UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), NiceName());
    } else {
        Shop::StoreUtils::ShowNoVideoPopup();
    }
    // Comes after either popup is shown, since the picture goes into the one on display.
    ShowInPopup(crate->crateID);
}

// Stopping the video early brings nothing: the crate is neither opened nor its wait shortened.
void LootCrateButton::ShowVideoCancelled() {
    MultiplayerUtils::ChangeReconnectText("Restoring time");
    UIPopup::Show("VideoCancelled");
    UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), NiceName());
    ShowInPopup(crate->crateID);
}

} // namespace Lotmark
