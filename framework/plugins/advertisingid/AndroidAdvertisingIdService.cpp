/*
 * Fetches the advertising id in a coroutine and translates the device's result into the
 * framework's own. FetchAdvertisingIdInfo starts the routine, which waits for the device and hands
 * the translated result to the base class, where the waiting callers get it.
 */
#include "framework/plugins/advertisingid/AndroidAdvertisingIdService.h"

#include "engine/device/AdvertisingId.h"
#include "engine/device/Device.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::AdvertisingId {

DESCRIBE(AndroidAdvertisingIdService) {
    c.Base<AdvertisingIdService>();
}

void AndroidAdvertisingIdService::FetchAdvertisingIdInfo() {
    Log::InfoFormat("{0}::FetchAdvertisingIdInfo", GetClass().Name());
    engine::Start(AskDevice());
}

engine::Routine AndroidAdvertisingIdService::AskDevice() {
    engine::AdvertisingIdInfo fetched = co_await engine::Device::Get<engine::AdvertisingId>().Fetch();
    // Logs the flag and the error but leaves out the id, which must not reach a log.
    Log::InfoFormat("{0}::AdvertisingIdInfoReceived isLimitAdTrackingEnabled: {1} errorMessage: {2}",
                    GetClass().Name(), fetched.isTrackingLimited, fetched.error);
    using enum Privacy::ConsentStatus;
    AdvertisingIdInfo info;
    info.IsSupported = true;
    info.Id = fetched.id;
    info.ConsentStatus = fetched.isTrackingLimited ? Denied : Granted;
    info.ErrorMessage = fetched.error;
    OnAdvertisingIdInfoReceived(info);
}

} // namespace Nembrio::AdvertisingId
