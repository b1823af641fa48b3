#pragma once

#include "engine/base/Answer.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::Privacy {

// One way of asking the player. The configuration names its class, and each question gets a new one.
class IConsentView {
public:
    virtual ~IConsentView() = default;

    virtual ConsentType SupportedConsentTypes() const = 0;
    // Gets the states as they are, and answers them as the player wants them.
    virtual engine::Answer<ConsentViewResult> Show(const ConsentStates& states) = 0;
};

} // namespace Nembrio::Privacy
