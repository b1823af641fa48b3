/*
 * Turns a request for the advertising id into one call to the device and passes the result to
 * those who wait. The base class keeps the answer in pending; the Android class fetches and comes
 * back through OnAdvertisingIdentifierStatusReceived.
 */
#include "framework/plugins/advertisingid/AdvertisingIdentifierStatusProvider.h"

#include "engine/device/AdvertisingId.h"
#include "engine/device/Device.h"

namespace Nembrio::Advertisements {

using namespace engine;

DESCRIBE(AdvertisingIdentifierStatusProvider) {
    c.Base<Described>();
}
DESCRIBE(AndroidAdvertisingIdentifierStatusProvider) {
    c.Base<AdvertisingIdentifierStatusProvider>();
}

Answer<IAdvertisementsService::Status> AdvertisingIdentifierStatusProvider::GetAdvertisingIdentifierStatus() {
    if (pending) return *pending;
    Answer<Status> answer = pending.emplace();
    RequestAdvertisingIdentifierStatus();
    return answer;
}

void AdvertisingIdentifierStatusProvider::OnAdvertisingIdentifierStatusReceived(
    const AdvertisingIdentifierStatus& status) {
    // Emptied before the answer is given, so a listener that asks again starts a new request.
    if (auto answer = std::exchange(pending, std::nullopt)) answer->Give(status);
}

void AndroidAdvertisingIdentifierStatusProvider::RequestAdvertisingIdentifierStatus() {
    Device::Get<engine::AdvertisingId>().Fetch().Then(this, [this](const Answer<AdvertisingIdInfo>& fetched) {
        // The true is isSupported, and it is set even when the fetch brings an error text.
        OnAdvertisingIdentifierStatusReceived({fetched.Value().id, fetched.Value().error, true});
    });
}

} // namespace Nembrio::Advertisements
