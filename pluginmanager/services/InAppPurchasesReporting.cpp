/*
 * Follows the store's purchase updates and reports successful Android purchases to AppsFlyer and,
 * when there is one, to the ConversionReporter. TrackPurchase filters out what must not count,
 * then TrackPurchaseAndroid sends subscriptions and other products down separate paths. The
 * subscription to the updates lasts from Initialize to Deinitialize.
 */
#include "pluginmanager/services/InAppPurchasesReporting.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/store/purchases/IInAppPurchasesService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/services/AppsFlyerProvider.h"
#include "pluginmanager/services/ConversionReporter.h"

namespace Nembrio::InAppPurchases {

using namespace engine;
using PM::AppsFlyerProvider;
using PM::ConversionReporter;
using PM::PluginManager;

DESCRIBE(InAppPurchasesReporting) {
    // Initialize looks the purchases service up just once, so that service has to be ready before
    // this one starts.
    c.Base<CoreService>().With(InitializeAfterServices{ClassOf<IInAppPurchasesService>()});
}

void InAppPurchasesReporting::Initialize() {
    if (!PM::Surroundings::IsPermitted()) return;
    if (auto purchases = Core::GetService<IInAppPurchasesService>())
        following = purchases->PurchaseUpdated.Add({this, &InAppPurchasesReporting::TrackPurchase});
}

void InAppPurchasesReporting::TrackPurchase(const Ref<IPurchase>& purchase) {
    auto android = As<IAndroidPurchase>(purchase);
    // Product is checked here because the methods below dereference it without asking again.
    // Pending or failed purchases end here as well.
    if (!android || !purchase->Product() || purchase->State() != PurchaseState::Succeeded) return;
    // Sandbox purchases are left out unless the remote parameter is TRUE in any case, which lets
    // testers follow them through to the partners.
    bool isTest = purchase->Sandboxed() &&
                  !EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_TEST_TRACK_IAP_ON"), "TRUE");
    // Restoring brings back subscriptions and lasting products that were bought before, and
    // counting them again would inflate revenue. A restored consumable still counts.
    bool isKnown = purchase->Restored() && purchase->Product()->Type() != ProductType::Consumable;
    if (!isTest && !isKnown) TrackPurchaseAndroid(*android);
}

void InAppPurchasesReporting::TrackPurchaseAndroid(const IAndroidPurchase& purchase) {
    if (purchase.Product()->Type() == ProductType::Subscription)
        TrackSubscription(purchase);
    else
        TrackRegularPurchase(purchase);
    Log::InfoFormat("{0}::TrackPurchaseAndroid Tracking purchase with type-independent providers: {1}",
                    GetClass().Name(), purchase.Product()->Id());
}

void InAppPurchasesReporting::TrackSubscription(const IPurchase& purchase) {
    const IProduct& product = *purchase.Product();
    Ref<ISubscriptionInfo> info = purchase.SubscriptionInfo();
    // Without subscription info the purchase is treated as a paid one.
    bool isTrial = info && info->State() == SubscriptionState::FreeTrial;
    Log::InfoFormat(isTrial ? "{0}::TrackPurchaseAndroid Tracking Subscription trial: {1}"
                            : "{0}::TrackPurchaseAndroid Tracking subscription: {1}",
                    GetClass().Name(), product.Id());
    // A trial is reported with a price of 0.0, since nothing has been paid yet; otherwise the
    // product's price goes out.
    AppsFlyerProvider::TrackSubscriptionEvent(purchase.Token(), product.StoreId(),
                                              isTrial ? "0.0" : engine::ToText(product.PriceAmount()),
                                              product.CurrencyCode(), purchase.Sandboxed());
    ConversionReporter* reporter = ConversionReporter::Instance();
    std::optional<float> cost = ParseFloat(purchase.BaseCost());
    // Needs a cost that parses as a number. A trial is left out altogether here, whereas AppsFlyer
    // still hears of it at a price of zero.
    if (reporter && cost && !isTrial) reporter->SubscriptionPurchased(*cost);
}

void InAppPurchasesReporting::TrackRegularPurchase(const IAndroidPurchase& purchase) {
    const IProduct& product = *purchase.Product();
    Log::InfoFormat("{0}::TrackPurchaseAndroid Tracking regular purchase: {1}", GetClass().Name(),
                    product.Id());
    AppsFlyerProvider::TrackVerifiedPurchaseEvent(
        PluginManager::GetLocalParameter("Google_PublicKey"), purchase.OriginalJson(), purchase.Signature(),
        engine::ToText(product.PriceAmount()), product.CurrencyCode(), purchase.Sandboxed());
    ConversionReporter* reporter = ConversionReporter::Instance();
    std::optional<float> cost = ParseFloat(purchase.BaseCost());
    // A base cost that is no number skips only this reporter; the AppsFlyer event above has gone
    // out already.
    if (reporter && cost) reporter->IapPurchased(*cost);
}

} // namespace Nembrio::InAppPurchases
