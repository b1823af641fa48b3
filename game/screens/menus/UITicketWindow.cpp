/*
 * Turns the signal that the negative points have reached their limit into a fine that holds up the
 * game. GetTicket records the ticket and shows the window, and OnWillShow works out which ways out
 * to offer. Paying, a finished video and buying the pass all meet in Settle, which reports the
 * payment and leaves the closing to CompleteMandate. The price on the label and the price charged
 * are the same field, availablePrice, so ShowPrice has to run before PayForMandate.
 */
#include "game/screens/menus/UITicketWindow.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/player/offers/VIPPass.h"
#include "game/store/StoreOfferedItems.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

using Gameplay::VIPPass;

DESCRIBE(UITicketWindow) {
    c.Base<Nembrio::UI::ModalWindow, Nembrio::UI::IBackRequestHandler>();
    c.FIELD(videoVariantKey).FIELD(cashCurrency).FIELD(basePrice).FIELD(pedestrianPrice).FIELD(priceLabel);
    c.FIELD(VIPLabel).FIELD(VIPPrice).FIELD(ticketLabel).FIELD(VideoButton).FIELD(VIPPanel);
    c.FIELD(vipKey).FIELD(baseTicketText).FIELD(pedestrianTicketText);
    c.FIELD(sound).METHOD(PayForMandate).METHOD(WatchAdForMandate).METHOD(BuyVipPass);
}

void UITicketWindow::Initialize() {
    ModalWindow::Initialize();
    for (const Ref<Shop::OfferedItem>& gift : Shop::StoreOfferedItems::GetFreeItemsOffers()) {
        // Only the ordinary fine follows the gift; the one for pedestrians keeps its own price. If
        // several gifts bear this name, the last one counts.
        if (gift->name == "FreeGold") basePrice = gift->offeredAmount;
    }
    // Held from Initialize to Deinitialize and not just while the window shows, since this signal
    // is what opens it.
    fining = ComfortPoints::OnMaxNegativePointsReached.Add({this, &UITicketWindow::GetTicket});
}

void UITicketWindow::Deinitialize() {
    fining.End();
    earning.End();
    inTown.Cancel();
    ModalWindow::Deinitialize();
}

void UITicketWindow::GetTicket(bool pedestrian) {
    if (ticketHandled || !Moment::isOpenWorld) return;
    // Whether he had the pass is noted now, because buying one here would change the answer by the
    // time Settle reports it. The new ticket also clears hasMissedVideo from the one before.
    ticket = {pedestrian, VIPPass::Instance().IsActive()};
    // Set before the window is shown, so a further signal in the meantime is dropped by the check
    // above.
    ticketHandled = true;
    Analytics::ExponeaReporterModule::TicketReceived(ticket.isForPedestrian, ticket.hadVIPPass);
    GameplayCommands::HaltForWindow();
    Show(nullptr, {this, [this] { ticketHandled = false; }});
    WindowPrompt::SparePresses();
}

void UITicketWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    ticketLabel->SetText(ticket.isForPedestrian ? pedestrianTicketText : baseTicketText);
    ShowWaysOut();
    ShowVIPOffer();
    if (!sound.empty()) Core::Audio()->Play(sound);
}

void UITicketWindow::OnHidden() {
    ModalWindow::OnHidden();
    earning.End();
}

void UITicketWindow::ShowWaysOut() {
    VideoButton->SetActive(Core::Adverts()->Videos().IsAvailable(videoVariantKey));
    ShowPrice();
    // Money that comes in while the window is open changes the price at once. This also runs after
    // a failed payment or a missed video, and so starts the listening again where PayForMandate
    // had ended it.
    earning = Core::Store()->CurrencyCountChanged.Add([this](auto&&...) { ShowPrice(); });
}

void UITicketWindow::ShowPrice() {
    std::int64_t balance = std::max<std::int64_t>(Core::Store()->GetCurrencyCount(cashCurrency), 0);
    // The player pays what he has, up to the full fine. With a price of 200, a balance of 500
    // gives 200, one of 120 gives 120, and a negative one counts as 0.
    availablePrice = std::min(balance, ticket.isForPedestrian ? pedestrianPrice : basePrice);
    priceLabel->SetContent(int(availablePrice));
    // Who has nothing is let off, but not by a button above the one that costs nothing either.
    const bool isVideoWayOut = VideoButton->IsActiveSelf() && !ticket.hasMissedVideo;
    // At a price of 0 the button is hidden only while a video is on offer and none has failed for
    // this ticket. After a failed one it comes back, so there is still a way out.
    priceLabel->Object().GetAbove<Nembrio::UI::Button>(true)->Object().SetActive(availablePrice > 0 ||
                                                                                 !isVideoWayOut);
}

void UITicketWindow::ShowVIPOffer() {
    VIPPanel->SetActive(!VIPPass::Instance().IsActive());
    VIPLabel->SetText(vipKey, VIPPass::GetTime());
    VIPPrice->SetTextDirectly(VIPPass::GetPriceText());
}

void UITicketWindow::PayForMandate() {
    earning.End(); // what he pays is no news
    // A price of 0 is settled without asking the store. If the store refuses, the price is worked
    // out afresh from the present balance and the window stays open.
    bool isPaid = availablePrice == 0 || Core::Store()->TryReduceCurrency(cashCurrency, availablePrice);
    if (!isPaid) return ShowWaysOut();
    Settle({availablePrice, cashCurrency});
}

void UITicketWindow::WatchAdForMandate() {
    Analytics::ExponeaReporterModule::Current().adData.enumSource = Analytics::AdSource::ticket;
    Multiplayer::MultiplayerUtils::ChangeReconnectText("Paying ticket");
    Core::Adverts()->Videos().Show(videoVariantKey, {this, &UITicketWindow::VideoEnded});
}

void UITicketWindow::VideoEnded(const std::string&, Nembrio::Advertisements::VideoPlaybackResult result) {
    if (result == Nembrio::Advertisements::VideoPlaybackResult::Finished) return Settle({0, "videoAd"});
    // Any result but Finished counts as missed. The fine stays, but a player without money can now
    // leave by the pay button.
    ticket.hasMissedVideo = true;
    ShowWaysOut();
}

void UITicketWindow::BuyVipPass() {
    if (VIPPass::TryBuyVIPPass()) Settle({VIPPass::GetPrice(), "diamonds", true});
}

void UITicketWindow::Settle(const Payment& payment) {
    // The last value is true only for someone who had the pass when fined and did not buy it now.
    // The report reads the ticket, so it is made before the window closes and another ticket can
    // take its place.
    Analytics::ExponeaReporterModule::TicketPaid(
        int(payment.price), payment.type, payment.boughtVIPPass ? "activated" : "ignored",
        ticket.isForPedestrian, ticket.hadVIPPass && !payment.boughtVIPPass);
    CompleteMandate();
}

void UITicketWindow::CompleteMandate() {
    // The points start again from nothing before the window goes; otherwise they would still stand
    // at the limit that brought the fine.
    if (ComfortPoints::Instance()) ComfortPoints::Instance()->ResetAllPoints();
    ticketHandled = false;
    Hide();
}

void UITicketWindow::Postpone() {
    // A window that is neither open nor opening has no ticket to put off, so nothing is requested.
    // Unlike CompleteMandate, this leaves the points as they are.
    if (!IsVisible() && !IsShowing()) return;
    Hide();
    inTown.Request();
}

} // namespace Lotmark
