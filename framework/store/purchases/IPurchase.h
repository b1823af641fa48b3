#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Ref.h"

#include <string>

namespace Nembrio::InAppPurchases {

enum class ProductType : std::int32_t { None = 0, Consumable = 1, NonConsumable = 2, Subscription = 3 };
enum class PurchaseState : std::int32_t { Unspecified = 0, Succeeded = 1, Failed = 2, Pending = 3 };
enum class PurchaseFailureReason : std::int32_t {
    None = 0,
    PurchasingUnavailable = 1,
    ProductNotConfigured = 2,
    AlreadyOwned = 3,
    UserCancelled = 4,
    ConsumeFailed = 6,
};
enum class SubscriptionState : std::int32_t {
    Inactive = 0,
    Active = 1,
    FreeTrial = 2,
    OnHold = 3,
    GracePeriod = 4,
};

// Something that the platform sells for real money.
class IProduct {
public:
    virtual ~IProduct() = default;

    virtual const std::string& Id() const = 0;           // that of the store item
    virtual const std::string& StoreId() const = 0;      // the platform's
    virtual bool Initialized() const = 0;                // the platform has told its price
    virtual const std::string& Price() const = 0;        // as the platform writes it
    virtual const std::string& TrimmedPrice() const = 0; // the number in that
    virtual double PriceAmount() const = 0;
    virtual const std::string& CurrencyCode() const = 0;
    virtual ProductType Type() const = 0;
    virtual const std::string& OriginalJson() const = 0;
};

// How long a subscription lasts.
class ISubscriptionInfo {
public:
    virtual ~ISubscriptionInfo() = default;

    virtual bool Live() const = 0; // not read from a save
    virtual engine::DateTime ExpiryDate() const = 0;
    virtual SubscriptionState State() const = 0;
    bool Active() const {
        return State() == SubscriptionState::Active || State() == SubscriptionState::FreeTrial;
    }
};

// One payment, or the attempt at one.
class IPurchase {
public:
    virtual ~IPurchase() = default;

    virtual PurchaseState State() const = 0;
    virtual engine::Ref<IProduct> Product() const = 0; // none for an unknown one
    virtual const std::string& Token() const = 0;      // proves the payment: keep it out of logs
    virtual engine::DateTime Date() const = 0;         // UTC; the earliest when unknown
    virtual bool Restored() const = 0;                 // an earlier one that was found again
    virtual const std::string& BaseCost() const = 0;
    virtual bool Sandboxed() const = 0;
    virtual engine::Ref<ISubscriptionInfo> SubscriptionInfo() const = 0;
    virtual bool Consumed() const = 0;
    virtual PurchaseFailureReason FailureReason() const = 0;
};

// What a platform tells beyond that: engine::As<IAndroidPurchase>(purchase).
class IAndroidPurchase : public virtual IPurchase {
public:
    virtual const std::string& OriginalJson() const = 0;
    virtual const std::string& Signature() const = 0; // of that
    virtual const std::string& OrderId() const = 0;
};

class IGooglePlayStoreFailedPurchase : public virtual IPurchase {
public:
    virtual int BillingResponseCode() const = 0;
    virtual const std::string& BillingResponse() const = 0;
    virtual const std::string& DebugMessage() const = 0;
};

// The same for platforms that the game doesn't run on.
class IApplePurchase : public virtual IPurchase {
public:
    virtual const std::string& OriginalPurchaseToken() const = 0;
    virtual const std::string& Receipt() const = 0;
};

class IAppleAppStoreFailedPurchase : public virtual IPurchase {
public:
    virtual int StoreKitErrorCode() const = 0;
    virtual const std::string& Description() const = 0;
};

class ISamsungGalaxyStoreFailedPurchase : public virtual IPurchase {
public:
    virtual int ErrorCode() const = 0;
    virtual const std::string& ErrorString() const = 0;
    virtual const std::string& ErrorDetailsString() const = 0;
    virtual const std::string& ExtraString() const = 0;
};

} // namespace Nembrio::InAppPurchases
