#pragma once

#include "engine/reflect/Describe.h"
#include "framework/plugins/consent/IConsentView.h"

namespace Nembrio::Privacy {

// Asks in the message dialog whether statistics and error notes may be kept on this machine. The answer sets
// `Analytics` alone, and the back key changes nothing.
class LocalRecordsConsentView : public engine::Described, public IConsentView {
    DESCRIBED(LocalRecordsConsentView)

public:
    ConsentType SupportedConsentTypes() const override { return PlayerConsentTypes; }
    engine::Answer<ConsentViewResult> Show(const ConsentStates& states) override;
};

} // namespace Nembrio::Privacy
