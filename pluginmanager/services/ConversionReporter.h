#pragma once

#include "engine/base/Event.h"

namespace PM {

// Puts what a new player has brought into one small number, which tells an advert network how good its advert
// was.
class ConversionReporter {
public:
    static ConversionReporter* Instance(); // the last one made, or none
    inline static engine::Event<int> ConversionValueUpdate;

    ConversionReporter();
    virtual ~ConversionReporter();

    // Money in dollars
    virtual void UpdateConversionValue(float lifetimeRevenue);
    virtual void IapPurchased(float price);
    virtual void SubscriptionPurchased(float price);
};

} // namespace PM
