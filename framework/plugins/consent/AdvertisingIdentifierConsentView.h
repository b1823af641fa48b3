#pragma once

#include "engine/reflect/Describe.h"
#include "framework/plugins/consent/IConsentView.h"

namespace Nembrio::Privacy {

// Asks nothing, because the player decides about the advertising identifier in the system's settings.
class AdvertisingIdentifierConsentView : public engine::Described, public IConsentView {
    DESCRIBED(AdvertisingIdentifierConsentView)

public:
    ConsentType SupportedConsentTypes() const override { return ConsentType::AdvertisingIdentifier; }
    engine::Answer<ConsentViewResult> Show(const ConsentStates& states) override;
};

} // namespace Nembrio::Privacy
