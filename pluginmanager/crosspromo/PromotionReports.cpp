/*
 * Maps the kind of a promotion to an ad type, an impression type and a variant, and passes
 * requests, displays and clicks to PMAdTracker with the ids of the app and the creative. A request
 * brings its variant along. Displays and clicks look it up through VariantOf() when they are
 * reported, so they have to come before another request of the same kind replaces it.
 */
#include "pluginmanager/crosspromo/PromotionReports.h"

#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

namespace {

// Screen ads count as interstitials.
PMAdType TypeOf(const Promotion& promotion) {
    return promotion.creative.Kind() == PromotionKind::Banner ? PMAdType::Banner : PMAdType::Interstitial;
}

} // namespace

// Unlike TypeOf(), this keeps screen ads apart; whatever is neither banner nor screen ad counts as
// an interstitial.
PMImpressionType ImpressionOf(PromotionKind kind) {
    if (kind == PromotionKind::Banner) return PMImpressionType::CrossPromoBanner;
    return kind == PromotionKind::ScreenAd ? PMImpressionType::ScreenAd
                                           : PMImpressionType::CrossPromoInterstitial;
}

std::string VariantOf(PromotionKind kind) {
    SharedAd last =
        kind == PromotionKind::Banner ? OtherAdverts::LastBanner() : InterstitialAdverts::LastAd();
    return last->Variant();
}

void ReportRequest(const Promotion& promotion, const std::string& variant) {
    PMAdTracker::Instance()->TrackRequest("AA", TypeOf(promotion), promotion.app->AppId(), variant,
                                          promotion.creative.id);
}

void ReportDisplay(const Promotion& promotion) {
    PMAdTracker::Instance()->TrackDisplay("AA", TypeOf(promotion), promotion.app->AppId(),
                                          VariantOf(promotion.creative.Kind()), promotion.creative.id);
}

void ReportClick(const Promotion& promotion) {
    PMAdTracker::Instance()->TrackClick("AA", TypeOf(promotion), promotion.app->AppId(),
                                        VariantOf(promotion.creative.Kind()), promotion.creative.id);
}

} // namespace PM
