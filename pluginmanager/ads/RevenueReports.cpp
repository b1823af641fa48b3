/*
 * Passes the earnings of one advert on to its receivers in a fixed order: statistics, then
 * attribution, then the social network. An incomplete impression stops before the first of them,
 * while a missing statistics service or a no for the social network leaves out just that receiver.
 */
#include "pluginmanager/ads/RevenueReports.h"

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/partners/Mediation.h"
#include "pluginmanager/partners/SocialNetwork.h"
#include "pluginmanager/services/AppsFlyerProvider.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Firebase;

namespace {

// The three reports share this name, so a change here changes what each receiver gets.
const std::string reportedMediation = "ironSource";

// Reads the four parts without testing them, so the caller must have done so, as Send does.
void TellStatistics(const partners::Impression& impression) {
    Ref<IFirebaseService> statistics = Core::GetService<IFirebaseService>();
    if (!statistics) return;
    IFirebaseService::Parameters parameters;
    parameters.Set("ad_platform", Value::Of(reportedMediation));
    parameters.Set("ad_source", Value::Of(*impression.network));
    parameters.Set("ad_format", Value::Of(*impression.unit));
    parameters.Set("ad_unit_name", Value::Of(*impression.instance));
    parameters.Set("currency", Value::Of(std::string("USD")));
    parameters.Set("value", Value::Of(*impression.revenue));
    statistics->LogEvent("ad_impression", parameters);
}

// Three conditions must hold together: statistics are not refused, the remote value is TRUE in any
// mix of cases, and the network is initialized. So "true" passes, while "1" or an absent value
// does not.
bool IsSocialNetworkTold() {
    if (Consents::AreStatisticsRefused()) return false;
    Ref<IFirebaseRemoteConfigService> values = Core::GetService<IFirebaseRemoteConfigService>();
    // A missing service and a missing key both leave a null pointer here, which counts as a no.
    const std::string* wish = values ? values->RemoteConfig().Find("FB_TRACKING_IMPRESSION") : nullptr;
    return wish && EqualsIgnoringCase(*wish, "TRUE") &&
           Device::Get<partners::SocialNetwork>().IsInitialized();
}

} // namespace

void RevenueReports::Send(const partners::Impression& impression) {
    // The test is for presence, not size: a revenue of 0 is reported, an absent one is not.
    if (!impression.network || !impression.unit || !impression.instance || !impression.revenue) return;
    TellStatistics(impression);
    TextMap more;
    more.Set("ad_format", *impression.unit);
    more.Set("ad_unit_name", *impression.instance);
    AppsFlyerProvider::TrackAdRevenue(*impression.network, reportedMediation, *impression.revenue, more);
    // The reports above have already gone out, so a no here holds back only the last one.
    if (!IsSocialNetworkTold()) return;
    // As a float the amount keeps about seven significant digits.
    Device::Get<partners::SocialNetwork>().LogPurchase(
        static_cast<float>(*impression.revenue), "USD",
        JsonValue::Object({{"ad_platform", reportedMediation},
                           {"ad_source", *impression.network},
                           {"ad_format", *impression.unit},
                           {"ad_unit_name", *impression.instance}}));
}

} // namespace PM
