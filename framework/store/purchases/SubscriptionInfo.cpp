/*
 * Keeps the end date of a subscription and derives from it, or from a newer report, whether the
 * subscription is active. The date can come from a saved text or directly, and GetDataString
 * writes it back in the form that the text constructor reads.
 */
#include "framework/store/purchases/SubscriptionInfo.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(SubscriptionInfo) {}

OrderedMap<std::string, std::string> ReadSavedPairs(std::string_view text, std::string_view separator) {
    OrderedMap<std::string, std::string> pairs;
    for (const std::string& pair : Split(text, separator)) {
        // Only the first colon splits, so "si:ed:5" gives key si with value "ed:5", which can be
        // parsed again.
        std::size_t colon = pair.find(':');
        if (colon != pair.npos) pairs.Set(pair.substr(0, colon), pair.substr(colon + 1));
    }
    return pairs;
}

// A missing or unreadable number counts as 0 ticks, long past, so the state becomes Inactive.
SubscriptionInfo::SubscriptionInfo(std::string_view dataString)
    : expiryDate(ParseLong(ReadSavedPairs(dataString, ";")[KeyExpiryDate]).value_or(0)) {
    FollowClock();
}

SubscriptionInfo::SubscriptionInfo(DateTime expiryDate) : live(true), expiryDate(expiryDate) {
    FollowClock();
}

SubscriptionInfo::SubscriptionInfo(const ISubscriptionInfo* source, bool isLive) : live(source && isLive) {
    Update(source, isLive);
}

void SubscriptionInfo::FollowClock() {
    state = expiryDate > Clock::UtcNow() ? SubscriptionState::Active : SubscriptionState::Inactive;
}

void SubscriptionInfo::Update(const ISubscriptionInfo* info, bool isOnline) {
    const auto* other = dynamic_cast<const SubscriptionInfo*>(info);
    // Null and foreign implementations of the interface both end here.
    if (!other) {
        state = SubscriptionState::Inactive;
        return;
    }
    if (!isOnline) return FollowClock();
    // Min stands for an unknown date and must not wipe out a known one.
    if (other->expiryDate > DateTime::Min()) expiryDate = other->expiryDate;
    if (other->serverDate > DateTime::Min()) serverDate = other->serverDate;
    state = other->state;
}

std::string SubscriptionInfo::GetDataString() const {
    return Format("{0}:{1}", KeyExpiryDate, expiryDate.Ticks());
}

} // namespace Nembrio::InAppPurchases
