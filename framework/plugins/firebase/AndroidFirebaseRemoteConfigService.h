/*
 * Declares the remote config service for Android, which holds a ready flag, the entries of the
 * last successful fetch and its subscriptions to the device.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"

namespace Nembrio::Firebase {

// Keeps what the device's `RemoteValues` have fetched.
class AndroidFirebaseRemoteConfigService : public CoreService, public IFirebaseRemoteConfigService {
    DESCRIBED(AndroidFirebaseRemoteConfigService)

public:
    // One hour, handed to the device in Initialize.
    static constexpr double MinimumFetchInterval = 3600; // seconds

    bool IsRemoteConfigInitialized() const override { return isRemoteConfigInitialized; }
    // Refers to the member itself, which the next successful fetch clears and refills, so copy
    // what has to outlast it.
    const Entries& RemoteConfig() const override { return entries; }
    void FetchRemoteConfig() override;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void OnInitializeSucceeded();
    void OnFetchSucceeded();
    void OnFetchFailed();
    void Trace(const char* step) const;

    bool isRemoteConfigInitialized = false;
    Entries entries;
    std::vector<engine::Subscription> deviceEvents;
};

} // namespace Nembrio::Firebase
