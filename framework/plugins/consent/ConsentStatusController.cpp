/*
 * Joins two sources of consent statuses: the advertising identifier's comes from its own service,
 * the others from a storage class that the configuration names. Initialize creates the storage and
 * listens to the service; WaitForInitialization answers once both are ready. Either source may be
 * absent, and its types then read as Unknown.
 */
#include "framework/plugins/consent/ConsentStatusController.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ReflectionUtility.h"
#include "framework/plugins/advertisingid/IAdvertisingIdService.h"

namespace Nembrio::Privacy {

using namespace engine;

DESCRIBE(ConsentStatusController) {
    c.Base<Described, IConsentStatusData>();
}

namespace {

// It starts after the adverts, and these after the consent; it answers all the same.
Ref<Nembrio::AdvertisingId::IAdvertisingIdService> IdentifierService() {
    return Core::GetService<Nembrio::AdvertisingId::IAdvertisingIdService>();
}

} // namespace

void ConsentStatusController::Initialize() {
    storage = Utility::ReflectionUtility::CreateInstance<IConsentStatusData>(storageTypeName);
    if (storage) {
        storage->Initialize();
    } else {
        Log::ErrorFormat(
            "ConsentStatusController could not create instance of '{0}'. Consent statuses won't be "
            "saved. Check 'ConsentConfigNode'",
            storageTypeName);
    }
    if (auto identifier = IdentifierService()) {
        identifier->ConsentStatusChanged.Add(this, [this](ConsentStatus status) {
            ConsentStatusChanged.Raise(ConsentType::AdvertisingIdentifier, status);
        });
    }
}

Answer<> ConsentStatusController::WaitForInitialization() {
    Answer<> ready;
    Start(WaitForSources(ready));
    return ready;
}

Routine ConsentStatusController::WaitForSources(Answer<> ready) {
    try {
        if (IdentifierService()) {
            // Only the waiting matters here and the value is dropped; GetConsentStatus later reads
            // the cached status from the service.
            auto identifier = IdentifierService()->GetAdvertisingIdInfoAsync();
            co_await identifier;
        }
        if (storage) co_await storage->WaitForInitialization();
        ready.Give();
    } catch (...) {
        // The failure reaches whoever waits, so that Ask fails its own result instead of hanging.
        ready.Fail(std::current_exception());
    }
}

ConsentStatus ConsentStatusController::GetConsentStatus(ConsentType type) const {
    // For the advertising identifier the service alone counts. A status that SetConsentStatus put
    // into the storage for this type is not read back here.
    if (type != ConsentType::AdvertisingIdentifier)
        return storage ? storage->GetConsentStatus(type) : ConsentStatus::Unknown;
    auto identifier = IdentifierService();
    return identifier ? identifier->GetCachedConsentStatus() : ConsentStatus::Unknown;
}

void ConsentStatusController::SetConsentStatus(ConsentType type, ConsentStatus status) {
    if (storage) storage->SetConsentStatus(type, status);
}

Answer<bool> ConsentStatusController::SaveConsentStatuses() {
    // Without a storage the answer is false at once, as nothing was saved.
    return storage ? storage->SaveConsentStatuses() : Answer<bool>::Given(false);
}

} // namespace Nembrio::Privacy
