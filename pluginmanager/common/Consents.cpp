/*
 * Puts each question to the consent service anew and keeps nothing, so a changed answer counts
 * from the next call. While there is no service, Has and AreStatisticsRefused are both false:
 * nothing is granted, but nothing counts as refused either.
 */
#include "pluginmanager/common/Consents.h"

#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;

bool Consents::Has(ConsentType single) {
    Ref<IConsentService> service = Core::GetService<IConsentService>();
    return service && service->GetConsentStatus(single) == ConsentStatus::Granted;
}

bool Consents::AreStatisticsRefused() {
    Ref<IConsentService> service = Core::GetService<IConsentService>();
    return service && service->GetConsentStatus(ConsentType::Analytics) == ConsentStatus::Denied;
}

bool Consents::HasFor(const Handle<IProvider>& provider) {
    // One advert contract is enough, even for a partner that also reports. An adapter with only an
    // offer wall falls under statistics.
    bool showsAdverts =
        As<IAdsProvider>(provider) || As<IBannerProvider>(provider) || As<IVideoAds>(provider);
    return Has(showsAdverts ? ConsentType::AdvertisingIdentifier : ConsentType::Analytics);
}

void Consents::NoteMissing() {
    if (!PMLogger::WritesWarnings()) return;
    // Either of the two consents is enough to keep this quiet.
    if (!Has(ConsentType::PrivacyPolicy) && !Has(ConsentType::AdvertisingIdentifier))
        PMLogger::Warning("Advertising identifier and Privacy Policy  consent not granted!");
}

} // namespace PM
