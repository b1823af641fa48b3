/*
 * Keeps the day of the first start and the kinds of payment in the preferences, and turns them
 * into the number to publish. The constructor finds or stores that day, and a first start
 * publishes 0 at once. Each later report passes the same gates, switch, day and earlier payments,
 * before Publish hands the number to listeners and to the statistics.
 */
#include "pluginmanager/services/ConversionReporter.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

constexpr const char* firstStartKey = "HC_FIRST_START_DATE";
constexpr const char* purchaseKey = "HC_HAVE_PURCHASE";
constexpr const char* subscriptionKey = "HC_HAVE_SUBSCRIPTION";
// Taking one from this mark gives a mask of the 62 bits below it, which is how the ticks are read
// back.
constexpr std::int64_t utcMark = std::int64_t{1} << 62; // stored with the ticks of a date in UTC

constexpr int purchaseValue = 62;
constexpr int subscriptionValue = 63;

ConversionReporter* lastReporter = nullptr;

} // namespace

ConversionReporter* ConversionReporter::Instance() {
    return lastReporter;
}

ConversionReporter::ConversionReporter()
    : isEnabled(!EqualsIgnoringCase(PluginManager::GetParameter("PM_USE_AF_SKADNETWORK"), "TRUE")) {
    lastReporter = this;
    if (isEnabled) FindFirstStart();
}

ConversionReporter::~ConversionReporter() {
    // A newer reporter may have taken the place already, and it must stay there.
    if (lastReporter == this) lastReporter = nullptr;
}

void ConversionReporter::FindFirstStart() {
    if (preferences.Has(firstStartKey)) {
        std::optional<std::int64_t> stored = ParseLong(preferences.GetText(firstStartKey));
        // A stored text that is no number leaves the date empty, so IsDay0 answers false and
        // nothing more is published.
        if (stored) firstStartDate = DateTime(*stored & (utcMark - 1));
        return;
    }
    firstStartDate = Clock::UtcNow();
    preferences.SetText(firstStartKey, engine::ToText(firstStartDate->Ticks() | utcMark));
    Publish(0);
}

bool ConversionReporter::IsDay0() const {
    // Compares calendar days in UTC, not 24 hours: a first start at 23:50 UTC leaves ten minutes.
    return firstStartDate && firstStartDate->Date() == Clock::UtcNow().Date();
}

void ConversionReporter::UpdateConversionValue(float lifetimeRevenue) {
    if (!isEnabled || !IsDay0() || preferences.Has(purchaseKey) || preferences.Has(subscriptionKey)) return;
    int value = GetConversionValue(lifetimeRevenue);
    PMLogger::Info([=] { return "ConversionReporter :: UpdateConversionValue :: " + engine::ToText(value); });
    Publish(value);
}

void ConversionReporter::IapPurchased(float) {
    // Whichever kind of payment comes first keeps the other out. A second purchase publishes 62
    // again.
    if (!isEnabled || !IsDay0() || preferences.Has(subscriptionKey)) return;
    preferences.SetInt(purchaseKey, 1);
    PMLogger::Info("ConversionReporter :: IapPurchased :: 62");
    Publish(purchaseValue);
}

void ConversionReporter::SubscriptionPurchased(float) {
    if (!isEnabled || !IsDay0() || preferences.Has(purchaseKey)) return;
    preferences.SetInt(subscriptionKey, 1);
    PMLogger::Info("ConversionReporter :: SubscriptionPurchased :: 63");
    Publish(subscriptionValue);
}

// The steps grow with the revenue: a cent each, then two, then ten.
int ConversionReporter::GetConversionValue(float revenue) {
    if (revenue < 0) return 0;
    if (revenue <= 0.1f) return ToInt(RoundToEven(revenue * 100));
    // Goes on from 10 at ten cents to 50 at ninety: 0.50 gives 0.38 * 50 = 19, and with 11 added
    // 30.
    if (revenue <= 0.9f) return ToInt(RoundToEven((revenue - 0.12f) * 50)) + 11;
    if (revenue < 1.95f) return ToInt(RoundToEven((revenue - 1) * 10)) + 51;
    return 61;
}

void ConversionReporter::Publish(int value) {
    ConversionValueUpdate.Raise(value);
    if (auto statistics = Core::GetService<Nembrio::Firebase::IFirebaseService>())
        statistics->SetUserPropertyString("skad_conversion_value", engine::ToText(value));
}

} // namespace PM
