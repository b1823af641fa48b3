#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

#include <optional>

namespace PM {

// Puts what a new player has brought on his first day into one small number, which tells an advert network
// how good its advert was: up to 61 by the earnings of adverts, 62 for a purchase, 63 for a subscription.
class ConversionReporter {
public:
    static ConversionReporter* Instance(); // the last one made, or none
    inline static engine::Event<int> ConversionValueUpdate;

    ConversionReporter();
    virtual ~ConversionReporter();
    ConversionReporter(const ConversionReporter&) = delete;

    // Money in dollars
    virtual void UpdateConversionValue(float lifetimeRevenue);
    virtual void IapPurchased(float price);
    virtual void SubscriptionPurchased(float price);

    static int GetConversionValue(float lifetimeRevenue);

protected:
    std::optional<engine::DateTime> firstStartDate; // UTC

private:
    void FindFirstStart();
    bool IsDay0() const;
    static void Publish(int value);

    bool isEnabled = false; // false where the attribution does the same
};

} // namespace PM
