#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace PM::CoreModule {

// An advert from its request on. Who shows it and whether it is clicked becomes known later.
struct AdInfo : Nembrio::Plugins::IAdInfo {
    explicit AdInfo(std::string variant) : variant(std::move(variant)) {}

    const std::string& ProviderId() const override { return providerId; }
    const std::string& Variant() const override { return variant; }
    bool WasClicked() const override { return wasClicked; }

    std::string providerId;
    std::string variant;
    bool wasClicked = false;
};

} // namespace PM::CoreModule
