/*
 * Declares the listener that `engine::Billing` calls with its answers. The service holds the proxy
 * by reference while the proxy points back through a handle, which the code tests for null after
 * events.
 */
#pragma once

#include "framework/store/platform/AndroidInAppPurchasesService.h"

namespace Nembrio::InAppPurchases {

// Hears `engine::Billing` and reports to the service that owns it, in that service's own records.
class AndroidInAppPurchasesNativeProxy : public engine::Described, public engine::BillingListener {
    DESCRIBED(AndroidInAppPurchasesNativeProxy)

public:
    explicit AndroidInAppPurchasesNativeProxy(engine::Handle<AndroidInAppPurchasesService> service)
        : service(service) {}

    void InitializeSucceeded() override;
    void InitializeFailed(const std::string& error) override;
    void QueryInventorySucceeded() override;
    void QueryInventoryFailed(const std::string& error) override;
    void QueryPurchasesStarted() override;
    void QueryPurchasesSucceeded() override;
    void QueryPurchasesFailed(const std::string& error) override;
    void PurchaseUpdated(const engine::StorePurchase& record) override;
    void ConsumeSucceeded(const std::string& storeId, const std::string& token) override;
    void ConsumeFailed(const std::string& storeId, const std::string& error) override;

protected:
    // Open to derived proxies, which report through it too. Test it again after a call that may
    // raise an event, before using it further.
    engine::Handle<AndroidInAppPurchasesService> service;

private:
    // Takes one record of a queried list. The service must still be there when it is called.
    void Restore(const engine::StorePurchase& record);
};

} // namespace Nembrio::InAppPurchases
