/*
 * Opens the shop at a chosen panel, shows the popups that lead there, and runs purchases paid with
 * a video. The shop calls go through PanelToShow of the store window, which the window reads when
 * it shows itself. Videos share one static flag, transactionProcessing, so that just one such
 * purchase runs at a time.
 */
#include "game/store/StoreUtils.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/ui/windows/UIPopup.h"

namespace Shop {

void StoreUtils::ShowShop(StorePanelToShow panel) {
    engine::Handle<UIStoreWindow> window = Core::UI()->GetWindow<UIStoreWindow>();
    if (!window) return;
    // Set before showing, as the window picks its tab from it. A window that is already visible
    // won't open again, so it is told to switch panels.
    window->PanelToShow = panel;
    window->IsVisible() ? window->ShowPanel() : window->Show();
}

void StoreUtils::ShowShopWithinMeans(StorePanelToShow panel) {
    if (auto window = Core::UI()->GetWindow<UIStoreWindow>()) ShowShop(window->WithinMeans(panel));
}

void StoreUtils::ShowNotEnoughPopup(std::string_view currencyId) {
    // Any currency but Gold, an unknown one too, gets the popup about Diamonds.
    if (currencyId != Lotmark::MiscConfigNode::GoldCurrencyName) return ShowNoDiamondsPopup();
    Lotmark::UIPopup::Show("NotEnoughCash", true, [] { ShowShopWithinMeans(StorePanelToShow::Cash); });
}

void StoreUtils::ShowNoDiamondsPopup() {
    Lotmark::UIPopup::Show("NotEnoughDiamonds", true, [] { ShowShop(StorePanelToShow::Diamonds); });
}

// The popup's own words are for crates, which open all the same.
void StoreUtils::ShowNoVideoPopup() {
    using Lotmark::UIPopup;
    UIPopup::Show("VideoAdFailed");
    UIPopup::Message().SetText("shop.noVideo");
    UIPopup::Button1Label().SetText("ok");
}

bool StoreUtils::TryBuyingForVideo(const std::string& videoVariantKey, Callback finished, Callback failed) {
    using Nembrio::Advertisements::VideoPlaybackResult;
    if (transactionProcessing || !Core::Adverts()->Videos().IsAvailable(videoVariantKey)) return false;
    // Set before Show, so that an ending reported from within that call still clears it last.
    transactionProcessing = true;
    forgetting = Core::WillInitialize.Add([] { transactionProcessing = false; }); // the video ends unheard
    auto ended = [finished, failed](const std::string&, VideoPlaybackResult result) {
        transactionProcessing = false; // first, as the callback may throw
        // Any result other than Finished counts as failed; either callback may be empty.
        const Callback& callback = result == VideoPlaybackResult::Finished ? finished : failed;
        if (callback) callback();
    };
    Core::Adverts()->Videos().Show(videoVariantKey, ended);
    return true;
}

} // namespace Shop
