/*
 * Answers requests for the advertising id by handing them to a provider that reflection finds. The
 * constructor looks up the types that inherit from the provider class and creates one, once; each
 * request then goes to that instance. When there is none, the service still exists, and a request
 * logs an error and gets an empty status.
 */
#include "framework/plugins/advertisingid/AdvertisementsService.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio::Advertisements {

using namespace engine;

DESCRIBE(IAdvertisementsService) {
    c.With(Initialization::ServiceIdentifyingType{});
}
DESCRIBE(AdvertisementsService) {
    c.Base<CoreService, IAdvertisementsService>();
}

AdvertisementsService::AdvertisementsService() {
    using Provider = AdvertisingIdentifierStatusProvider;
    const std::vector<const Class*>& types =
        Utility::ReflectionUtility::GetInheritingTypes(ClassOf<Provider>());
    if (types.empty()) {
        Log::Error("Unable to create AdvertisingIdentifierStatusProvider. Implementation not found.");
        return;
    }
    // front() needs a list that isn't empty, hence the return above. With several types the first
    // one listed wins.
    provider = Utility::ReflectionUtility::CreateInstance<Provider>(types.front());
    if (provider) return;
    Log::ErrorFormat(
        "Failed to create AdvertisingIdentifierStatusProvider. Could not create instance of type {0}.",
        types.front()->Name());
}

Answer<IAdvertisementsService::Status> AdvertisementsService::GetAdvertisingIdentifierStatusAsync() {
    if (provider) return provider->GetAdvertisingIdentifierStatus();
    Log::Error(
        "Cannot perform GetAdvertisingIdentifierStatusAsync. Advertising identifier status provider does "
        "not exist.");
    return Answer<Status>::Given();
}

} // namespace Nembrio::Advertisements
