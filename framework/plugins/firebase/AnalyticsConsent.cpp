/*
 * Tells a follower whether Analytics consent is granted, once right away and then on each change
 * the consent service announces.
 */
#include "framework/plugins/firebase/AnalyticsConsent.h"

#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"

namespace Nembrio::Firebase {

using namespace engine;
using Privacy::ConsentStatus;
using Privacy::ConsentType;

Subscription FollowAnalyticsConsent(Delegate<void(bool)> follower) {
    Ref<Privacy::IConsentService> consent = Core::GetService<Privacy::IConsentService>();
    // Without a consent service the follower hears false once and gets an empty subscription.
    // Unknown counts as not granted, just like Denied.
    follower(consent && consent->GetConsentStatus(ConsentType::Analytics) == ConsentStatus::Granted);
    if (!consent) return {};
    return consent->ConsentStatusChanged.Add([follower](ConsentType type, ConsentStatus status) {
        if (type == ConsentType::Analytics) follower(status == ConsentStatus::Granted);
    });
}

} // namespace Nembrio::Firebase
