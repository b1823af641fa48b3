#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace Nembrio::TestPlugins {

// A test advert that has ended. Nobody can click one.
class AdInfo : public Plugins::IAdInfo {
public:
    AdInfo(std::string providerId, std::string variant)
        : providerId(std::move(providerId)), variant(std::move(variant)) {}

    const std::string& ProviderId() const override { return providerId; }
    const std::string& Variant() const override { return variant; }
    bool WasClicked() const override { return false; }

private:
    std::string providerId;
    std::string variant;
};

} // namespace Nembrio::TestPlugins
