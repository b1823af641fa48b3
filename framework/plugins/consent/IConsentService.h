#pragma once

#include "engine/base/Answer.h"
#include "framework/core/services/ICoreService.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::Privacy {

// Keeps what the player has agreed to, and asks: `Core::GetService<IConsentService>()`.
class IConsentService : public virtual ICoreService {
public:
    engine::Event<ConsentType, ConsentStatus> ConsentStatusChanged; // of one single type

    virtual ConsentStatus GetConsentStatus(ConsentType singleType) const = 0;
    // For each type of the mask. It neither raises the event nor saves.
    virtual void SetConsentStatus(ConsentType types, ConsentStatus status) = 0;

    // Shows each view that has one of these types, then stores and announces what the player has changed.
    virtual engine::Answer<ConsentViewResult> AskForConsentAsync(ConsentType types) = 0;
    // The same with the one view in which all can be reviewed.
    virtual engine::Answer<ConsentViewResult> OpenConsentManagementAsync() = 0;
};

} // namespace Nembrio::Privacy
