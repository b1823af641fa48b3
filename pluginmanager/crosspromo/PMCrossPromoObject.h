#pragma once

#include "engine/device/OutsideButton.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

class CrossPromoScreen;

// Puts one creative on the screen at a time and tells what becomes of it. Interstitials lie over everything;
// strips and screen ads belong to the game's own screen.
class PMCrossPromoObject : public engine::Component {
    DESCRIBED(PMCrossPromoObject)

public:
    using Picture = engine::Ref<engine::Texture>;
    using Outcome = engine::Event<const std::string&, const SharedApplication&>; // with the location

    Outcome InterstitialClickEvent;
    Outcome InterstitialCloseEvent; // also of a screen ad that was left by the back key
    Outcome InterstitialFailEvent;
    Outcome BannerClickEvent; // it stays
    Outcome BannerFailEvent;
    Outcome BannerHideEvent;
    Outcome ScreenAdClickEvent; // it stays
    Outcome ScreenAdFailEvent;
    Outcome ScreenAdHideEvent;

    // Each fails while another creative is on the screen; a reload takes the place of a strip.
    void ShowInterstitial(const Promotion& promotion, const std::string& location, const Picture& picture);
    void ShowBanner(const Promotion& promotion, const std::string& location, const Picture& picture,
                    bool isReload);
    void ShowScreenAd(const Promotion& promotion, const std::string& location, const Picture& picture);
    void HideBanner();
    void HideScreenAd();

    void SetCross(const Picture& picture) { cross = picture; } // of interstitials from now on

    void OnFrame() override;

private:
    struct Shown {
        Promotion promotion;
        std::string location;

        PromotionKind Kind() const { return promotion.creative.Kind(); }
        void Tell(Outcome& outcome) const { outcome.Raise(location, promotion.app); }
    };

    void Begin(const Promotion& promotion, const std::string& location);
    void EndInterstitial(bool wasClicked);
    void FollowWindow();
    bool PutOnGameScreen(const Picture& picture);
    void FitToScreen();
    void TakeAway(PromotionKind kind, Outcome& outcome);
    void OnClick();
    static void LeadToStore(const Promotion& promotion);

    std::optional<Shown> shown;
    std::weak_ptr<CrossPromoScreen> interstitial; // the last one
    engine::IntVector2 window;                    // for which its picture was chosen, pixels
    Picture cross;                                // none: the usual one
    engine::Handle<engine::OutsideButton> strip;
    engine::Subscription pressing;
};

} // namespace PM
