/*
 * Turns the events of the device's RemoteValues into those of this service. Initialize subscribes
 * and then starts the device side, and FetchRemoteConfig asks it for new values. A successful
 * fetch refills the entries before listeners are told, while a failed one only raises its event.
 */
#include "framework/plugins/firebase/AndroidFirebaseRemoteConfigService.h"

#include "engine/device/Device.h"
#include "engine/device/RemoteValues.h"
#include "framework/core/logging/Log.h"
#include "framework/plugins/firebase/IFirebaseService.h"

namespace Nembrio::Firebase {

using namespace engine;

DESCRIBE(AndroidFirebaseRemoteConfigService) {
    c.Base<CoreService, IFirebaseRemoteConfigService>().With(RequiredServices{ClassOf<IFirebaseService>()});
}

void AndroidFirebaseRemoteConfigService::Initialize() {
    RemoteValues& device = Device::Get<RemoteValues>();
    deviceEvents.push_back(device.initialized.Add([this] { OnInitializeSucceeded(); }));
    deviceEvents.push_back(device.fetched.Add([this] { OnFetchSucceeded(); }));
    deviceEvents.push_back(device.failed.Add([this] { OnFetchFailed(); }));
    // Comes after the three subscriptions, so that an event raised during this call is not missed.
    device.Initialize(MinimumFetchInterval);
}

void AndroidFirebaseRemoteConfigService::Deinitialize() {
    // Ends the device callbacks, which hold this object's pointer. The entries fetched so far are
    // kept.
    deviceEvents.clear();
    isRemoteConfigInitialized = false;
}

void AndroidFirebaseRemoteConfigService::FetchRemoteConfig() {
    Trace("FetchRemoteConfig");
    Device::Get<RemoteValues>().Fetch();
}

void AndroidFirebaseRemoteConfigService::OnInitializeSucceeded() {
    // Set before the event is raised, so that listeners who ask IsRemoteConfigInitialized already
    // get true.
    isRemoteConfigInitialized = true;
    Trace("OnFirebaseRemoteConfigInitializedSuccessful");
    FirebaseRemoteConfigInitializedSuccessful.Raise();
}

void AndroidFirebaseRemoteConfigService::OnFetchSucceeded() {
    Trace("OnFetchSucceeded");
    Trace("GetRemoteConfigData");
    // Without this, keys that are missing from the new values would linger from the previous
    // fetch.
    entries.Clear();
    for (const auto& [key, value] : Device::Get<RemoteValues>().Entries()) entries.Set(key, value);
    Trace("OnFirebaseRemoteConfigFetchedSuccessful");
    RemoteConfigLoadingSucceeded.Raise(entries);
}

void AndroidFirebaseRemoteConfigService::OnFetchFailed() {
    Trace("OnFetchFailed");
    Trace("OnFirebaseRemoteConfigFetchFailed");
    // The entries are left alone, so the values of the last successful fetch remain available.
    RemoteConfigLoadingFailed.Raise();
}

void AndroidFirebaseRemoteConfigService::Trace(const char* step) const {
    Log::InfoFormat("{0} {1}.", GetClass().Name(), step);
}

} // namespace Nembrio::Firebase
