#pragma once

#include "framework/store/checkout/Checkout.h"
#include "framework/store/checkout/Errand.h"

namespace OlvexStore {

// Gives the goods of each paid purchase exactly once. They are saved together with its token, and a token
// that is saved gives nothing again.
class Deliveries : public engine::Described, public Nembrio::InAppPurchases::IPurchaseReceiver {
    DESCRIBED(Deliveries)

public:
    using Purchase = engine::Ref<Nembrio::InAppPurchases::IPurchase>;

    explicit Deliveries(Checkout& checkout) : checkout(checkout) {}

    void Receive(const Purchase& purchase, engine::Delegate<void(bool)> onSaved) override;
    void KeepOnly(const std::vector<std::string>& tokens) override;
    // For a lasting item that the platform is done with but the save lacks. Answers whether it is owned now.
    void GiveBack(const Purchase& purchase, engine::Delegate<void(bool)> callback);
    void RetryRefused(); // those that came before the save was loaded

    // A purchase is news from its grant until it is taken: when the platform has answered, or stays silent.
    Purchase TakeNews(const std::string& token);
    Purchase TakeOverdueNews();
    bool HasNewsOf(const std::string& itemID) const;

private:
    struct News {
        Purchase purchase;
        engine::Ref<Errand> wait;
    };

    // Calls back with none when nothing may be granted now.
    void Admit(const Purchase& purchase, std::function<void(engine::Ref<StoreItem>)> callback);
    bool TryGrant(const engine::Ref<StoreItem>& item, const Purchase& purchase, bool isRestored);

    Checkout& checkout;
    std::vector<News> news;
    bool cameTooEarly = false;
};

} // namespace OlvexStore
