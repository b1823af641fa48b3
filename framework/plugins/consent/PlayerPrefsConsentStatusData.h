#pragma once

#include "engine/reflect/Describe.h"
#include "framework/plugins/consent/IConsentStatusData.h"

namespace Nembrio::Privacy {

// Keeps the statuses in the preferences, so that they hold for all profiles on this machine.
class PlayerPrefsConsentStatusData : public engine::Described, public IConsentStatusData {
    DESCRIBED(PlayerPrefsConsentStatusData)

public:
    engine::Answer<> WaitForInitialization() override { return engine::Answer<>::Given(); }
    ConsentStatus GetConsentStatus(ConsentType type) const override;
    void SetConsentStatus(ConsentType type, ConsentStatus status) override;
    engine::Answer<bool> SaveConsentStatuses() override;
};

} // namespace Nembrio::Privacy
