/*
 * Passes advert and banner calls on to a StudioAdverts made from a template, and turns its closing
 * and click events into those of a provider.
 */
#include "pluginmanager/ads/OlvexAdsProvider.h"

#include "engine/scene/Template.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexAdsProvider) {
    c.Base<IProvider>();
}

void OlvexAdsProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PMLogger::Info("Start Olvex Ads Initialization");
    PlaceBelow(parent);
    // The show and hide calls go through this handle, so Initialize has to come first.
    adverts =
        resources.Load<Template>("PluginManager/OlvexBannerAll")->Create(&Object())->Get<StudioAdverts>();
    adverts->cardClosed.Add(this, &OlvexAdsProvider::EndOfFullscreenAd);
    adverts->stripClicked.Add(this, &OlvexAdsProvider::OnClickOnBanner);
    PMLogger::Info("Finish Olvex Ads Initialization");
}

bool OlvexAdsProvider::ShowAd(const std::string&) {
    bool isShown = adverts->ShowCard();
    // Once up it stays up; a later card that isn't shown doesn't lower it.
    isAdShow = isAdShow || isShown;
    return isShown;
}

bool OlvexAdsProvider::ShowBanner(BannerPosition position) {
    return adverts->ShowStrip(position);
}

bool OlvexAdsProvider::HideBanner() {
    adverts->HideStrip();
    // Raised within the call: listeners hear of it before HideBanner returns.
    BannerHideEvent.Raise();
    return true;
}

void OlvexAdsProvider::EndOfFullscreenAd() {
    PMLogger::Info("Olvex Banners end of fullscreen");
    EndOfAdEvent.Raise();
}

void OlvexAdsProvider::OnClickOnBanner() {
    ClickOnBannerEvent.Raise("STUDIO");
}

} // namespace PM
