#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/flow/states/WindowPrompt.h"

namespace Nembrio::Advertisements {
enum class VideoPlaybackResult : std::int32_t;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// The fine for too many negative points in the open world. The car stands until the player has paid, sat
// through a video or bought the VIP pass.
class UITicketWindow final : public Nembrio::UI::ModalWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UITicketWindow)

public:
    using LabelHandle = engine::Handle<Nembrio::UI::Label>;

    std::string videoVariantKey;
    std::string cashCurrency;
    std::int64_t basePrice = 200; // unless the shop gives Gold away: then as much as that
    std::int64_t pedestrianPrice = 300;
    LabelHandle priceLabel, VIPLabel, VIPPrice, ticketLabel;
    engine::Handle<engine::SceneObject> VideoButton, VIPPanel;
    std::string vipKey; // keys of texts; this one takes the minutes
    std::string baseTicketText, pedestrianTicketText;
    std::string sound;

    void GetTicket(bool pedestrian);
    void PayForMandate();
    void WatchAdForMandate();
    void BuyVipPass();
    void CompleteMandate();
    void Postpone(); // one that is open, until he stands in the town again

    void ProcessBackRequest() override {}

protected:
    void Initialize() override;
    void Deinitialize() override;
    void OnWillShow() override;
    void OnPatched() override { ShowVIPOffer(); }
    void OnHidden() override;

private:
    struct Ticket {
        bool isForPedestrian = false;
        bool hadVIPPass = false;
        bool hasMissedVideo = false; // it broke off, so it may never let him go
    };
    struct Payment {
        std::int64_t price = 0;
        std::string type; // the currency's id, "videoAd" or "diamonds"
        bool boughtVIPPass = false;
    };

    void ShowWaysOut();
    void ShowPrice();
    void ShowVIPOffer();
    void VideoEnded(const std::string& key, Nembrio::Advertisements::VideoPlaybackResult result);
    void Settle(const Payment& payment);

    Ticket ticket;
    std::int64_t availablePrice = 0; // never more than the player has
    bool ticketHandled = false;      // one is open
    engine::Subscription fining;
    engine::Subscription earning; // while it shows
    WindowPrompt inTown{"UITicketWindow"};
};

} // namespace Lotmark
