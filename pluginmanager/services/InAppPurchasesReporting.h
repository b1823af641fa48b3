#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/store/purchases/IPurchase.h"

namespace Nembrio::InAppPurchases {

// Tells partners what was bought for real money. In a game without partners it does nothing.
class InAppPurchasesReporting : public CoreService {
    DESCRIBED(InAppPurchasesReporting)

public:
    void TrackPurchase(const engine::Ref<IPurchase>& purchase);

protected:
    void Initialize() override;
    void Deinitialize() override { following.End(); }

private:
    void TrackPurchaseAndroid(const IAndroidPurchase& purchase);
    void TrackSubscription(const IPurchase& purchase);
    void TrackRegularPurchase(const IAndroidPurchase& purchase);

    engine::Subscription following;
};

} // namespace Nembrio::InAppPurchases
