#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Describe.h"
#include "framework/store/purchases/IPurchase.h"

namespace Nembrio::InAppPurchases {

// The pairs of a saved text such as "a:1;b:2". Of two with one key the later counts.
engine::OrderedMap<std::string, std::string> ReadSavedPairs(std::string_view text,
                                                            std::string_view separator);

// When a subscription ends, as last heard or as saved.
class SubscriptionInfo : public engine::Described, public ISubscriptionInfo {
    DESCRIBED(SubscriptionInfo)

public:
    static constexpr const char* KeyExpiryDate = "ed";

    SubscriptionInfo() = default;
    explicit SubscriptionInfo(std::string_view dataString);
    explicit SubscriptionInfo(engine::DateTime expiryDate); // UTC
    SubscriptionInfo(const ISubscriptionInfo* source, bool isLive);

    bool Live() const override { return live; }
    engine::DateTime ExpiryDate() const override { return expiryDate; }
    SubscriptionState State() const override { return state; }

    // Online it takes the other's word; offline its own date decides.
    void Update(const ISubscriptionInfo* info, bool isOnline);
    std::string GetDataString() const;

    bool live = false;
    engine::DateTime expiryDate;
    SubscriptionState state = SubscriptionState::Inactive;
    engine::DateTime serverDate;

private:
    void FollowClock();
};

} // namespace Nembrio::InAppPurchases
