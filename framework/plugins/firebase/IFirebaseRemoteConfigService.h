#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/ICoreService.h"

namespace Nembrio::Firebase {

// Texts by name that can change without a new version: `Core::GetService<IFirebaseRemoteConfigService>()`.
// The first fetch begins by itself and ends some frames after the start.
class IFirebaseRemoteConfigService : public virtual ICoreService {
public:
    using Entries = engine::OrderedMap<std::string, std::string>;

    engine::Event<> FirebaseRemoteConfigInitializedSuccessful;
    engine::Event<const Entries&> RemoteConfigLoadingSucceeded;
    engine::Event<> RemoteConfigLoadingFailed;

    virtual bool IsRemoteConfigInitialized() const = 0;
    bool IsRemoteConfigLoaded() const { return RemoteConfig().Size() > 0; }
    virtual const Entries& RemoteConfig() const = 0; // of the last fetch that succeeded
    virtual void FetchRemoteConfig() = 0;
};

} // namespace Nembrio::Firebase
