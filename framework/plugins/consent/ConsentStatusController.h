#pragma once

#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"
#include "framework/plugins/consent/IConsentStatusData.h"

namespace Nembrio::Privacy {

// All statuses in one place: that of the advertising identifier from its service, the others from the
// storage.
class ConsentStatusController : public engine::Described, public IConsentStatusData {
    DESCRIBED(ConsentStatusController)

public:
    explicit ConsentStatusController(std::string storageTypeName)
        : storageTypeName(std::move(storageTypeName)) {}

    engine::Event<ConsentType, ConsentStatus> ConsentStatusChanged; // only of the advertising identifier

    void Initialize() override;
    engine::Answer<> WaitForInitialization() override;
    ConsentStatus GetConsentStatus(ConsentType type) const override;
    void SetConsentStatus(ConsentType type, ConsentStatus status) override;
    engine::Answer<bool> SaveConsentStatuses() override;

private:
    engine::Routine WaitForSources(engine::Answer<> ready);

    std::string storageTypeName;
    engine::Ref<IConsentStatusData> storage; // none when the name is wrong
};

} // namespace Nembrio::Privacy
