#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/firebase/IFirebaseCrashlyticsService.h"

namespace Nembrio::Firebase {

// Hands notes to the device's `CrashLog`, and keeps that in step with the player's consent.
class AndroidFirebaseCrashlyticsService : public CoreService, public IFirebaseCrashlyticsService {
    DESCRIBED(AndroidFirebaseCrashlyticsService)

public:
    void SetCustomKey(const std::string& key, const KeyValue& value) override;
    void LogMessage(const std::string& message) override;
    void SetUserId(const std::string& identifier) override;
    void LogException(const std::exception& exception) override;
    void SetCrashlyticsCollectionEnabled(bool enabled) override;

protected:
    void Initialize() override;
    void Deinitialize() override { consentChanges.End(); }

private:
    engine::Subscription consentChanges;
};

} // namespace Nembrio::Firebase
