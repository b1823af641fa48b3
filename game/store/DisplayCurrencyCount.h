#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class AnimatedLabel;

// Keeps the AnimatedLabel of its object at the player's balance of one currency.
class DisplayCurrencyCount final : public engine::Component {
    DESCRIBED(DisplayCurrencyCount)

public:
    std::string currencyID; // empty: the store's default one

    void SetFont(); // counts to the balance

    // Before a payment that the player has yet to claim: it isn't shown until then.
    static void HoldBack(const std::string& currency, std::int64_t amount);
    static void ShowAll(); // all displays count up to the balance

    void OnStarted() override;

private:
    void ApplicationInitialized();
    void HandleCurrencyCountChanged(const std::string& changedID, std::int64_t count);

    engine::Handle<AnimatedLabel> countDisplay;
    engine::Subscription following, claims;

    inline static engine::Event<> Claimed;
    inline static std::string heldBackCurrency;
    inline static std::int64_t heldBackAmount = 0;
};

} // namespace Lotmark
