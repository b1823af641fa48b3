#pragma once

#include "pluginmanager/services/ConversionReporter.h"

#include <map>
#include <string>

namespace PM {

// For games that live on purchases: it reports nothing by itself, and has wider steps for whoever asks.
class MidCoreConversionReporter : public ConversionReporter {
public:
    static void SetBasePrices(std::map<std::string, float> prices) { iapBasePrices = std::move(prices); }
    static const std::map<std::string, float>& BasePrices() { return iapBasePrices; } // dollars by product

    void UpdateConversionValue(float) override {}
    void IapPurchased(float) override {}
    void SubscriptionPurchased(float) override {}

    static int GetConversionValue(); // by the stored revenues
    bool IsFirst24Hours() const;

private:
    inline static std::map<std::string, float> iapBasePrices;
};

} // namespace PM
