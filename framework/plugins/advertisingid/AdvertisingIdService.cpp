/*
 * Joins requests for the advertising id that overlap, and reports changes of consent. The first
 * request stores an answer in pending and starts the fetch; later ones get that same answer until
 * the platform's class delivers the result.
 */
#include "framework/plugins/advertisingid/AdvertisingIdService.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::AdvertisingId {

DESCRIBE(IAdvertisingIdService) {
    c.With(Initialization::ServiceIdentifyingType{});
}
DESCRIBE(AdvertisingIdService) {
    c.Base<CoreService, IAdvertisingIdService>();
}

engine::Answer<AdvertisingIdInfo> AdvertisingIdService::GetAdvertisingIdInfoAsync() {
    Log::InfoFormat("{0}::GetAdvertisingIdInfo", GetClass().Name());
    if (pending) return *pending;
    // Stored and copied before the fetch starts, because a fetch that ends within the call empties
    // pending.
    engine::Answer<AdvertisingIdInfo> answer = pending.emplace();
    FetchAdvertisingIdInfo();
    return answer;
}

// Whoever hears of it finds the new status, and can ask again.
void AdvertisingIdService::OnAdvertisingIdInfoReceived(const AdvertisingIdInfo& info) {
    Log::InfoFormat("{0}::OnAdvertisingIdInfoReceived AdvertisingIdInfo.ConsentStatus: {1}",
                    GetClass().Name(), info.ConsentStatus);
    // An empty cache differs from each status, so even a first Unknown raises the event.
    bool hasChanged = std::exchange(cachedStatus, info.ConsentStatus) != info.ConsentStatus;
    if (auto answer = std::exchange(pending, std::nullopt)) answer->Give(info);
    if (hasChanged) ConsentStatusChanged.Raise(info.ConsentStatus);
}

} // namespace Nembrio::AdvertisingId
