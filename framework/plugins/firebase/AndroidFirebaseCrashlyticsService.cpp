/*
 * Passes keys, messages, user identifiers and errors on to the device's CrashLog. Initialize
 * starts following the consent, which sets the collecting state at once and again after each
 * change, until Deinitialize ends the subscription.
 */
#include "framework/plugins/firebase/AndroidFirebaseCrashlyticsService.h"

#include "engine/device/CrashLog.h"
#include "engine/device/Device.h"
#include "framework/plugins/firebase/AnalyticsConsent.h"
#include "framework/plugins/firebase/IFirebaseService.h"

namespace Nembrio::Firebase {

using namespace engine;

DESCRIBE(AndroidFirebaseCrashlyticsService) {
    c.Base<CoreService, IFirebaseCrashlyticsService>().With(RequiredServices{ClassOf<IFirebaseService>()});
}

void AndroidFirebaseCrashlyticsService::Initialize() {
    // Crash collection has no consent type of its own here but goes by Analytics. The subscription
    // must be stored, as the following lasts only while it lives.
    consentChanges =
        FollowAnalyticsConsent({this, &AndroidFirebaseCrashlyticsService::SetCrashlyticsCollectionEnabled});
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, const KeyValue& value) {
    Device::Get<CrashLog>().SetKey(key, value);
}

void AndroidFirebaseCrashlyticsService::LogMessage(const std::string& message) {
    Device::Get<CrashLog>().LogLine(message);
}

void AndroidFirebaseCrashlyticsService::SetUserId(const std::string& identifier) {
    Device::Get<CrashLog>().SetUserId(identifier);
}

void AndroidFirebaseCrashlyticsService::LogException(const std::exception& exception) {
    // Only the text of what() is passed on, so the exception's type is not recorded unless the
    // text names it.
    Device::Get<CrashLog>().LogError(exception.what());
}

void AndroidFirebaseCrashlyticsService::SetCrashlyticsCollectionEnabled(bool enabled) {
    Device::Get<CrashLog>().SetCollecting(enabled);
}

} // namespace Nembrio::Firebase
