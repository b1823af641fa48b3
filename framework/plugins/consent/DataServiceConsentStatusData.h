#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/plugins/consent/IConsentStatusData.h"

namespace Nembrio::Privacy {

// Keeps the statuses in the default local container of the player's profile.
class DataServiceConsentStatusData : public engine::Described, public IConsentStatusData {
    DESCRIBED(DataServiceConsentStatusData)

public:
    void Initialize() override;
    engine::Answer<> WaitForInitialization() override;
    ConsentStatus GetConsentStatus(ConsentType type) const override;
    void SetConsentStatus(ConsentType type, ConsentStatus status) override;
    engine::Answer<bool> SaveConsentStatuses() override;

private:
    static bool CheckContainer();
    // None when it can't be had.
    static engine::Ref<SmartProperty<ConsentStatus>> PropertyOf(ConsentType type);
    void OnContainerSettled(const std::string& key);

    engine::Answer<> settled; // the container is loaded, or never will be
};

} // namespace Nembrio::Privacy
