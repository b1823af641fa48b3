#pragma once

#include "engine/reflect/Describe.h"
#include "framework/plugins/consent/IConsentView.h"

namespace Nembrio::Privacy {

// Shows the system's notice of the privacy policy and the terms. It can only be accepted, which grants all
// that was asked for, but for what the player has denied before.
class PrivacyPolicyView : public engine::Described, public IConsentView {
    DESCRIBED(PrivacyPolicyView)

public:
    ConsentType SupportedConsentTypes() const override { return PlayerConsentTypes; }
    engine::Answer<ConsentViewResult> Show(const ConsentStates& states) override;

private:
    std::optional<engine::Answer<ConsentViewResult>> latest;
};

} // namespace Nembrio::Privacy
