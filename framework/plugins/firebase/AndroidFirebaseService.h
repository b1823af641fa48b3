/*
 * Declares the Android analytics service. Its own state is the instance identifier and the consent
 * subscription, while events and user data go straight to the device.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/firebase/IFirebaseService.h"

namespace Nembrio::Firebase {

// Hands statistics to the device's `AnalyticsSink`, and keeps that in step with the player's consent.
class AndroidFirebaseService : public CoreService, public IFirebaseService {
    DESCRIBED(AndroidFirebaseService)

public:
    void LogEvent(const std::string& eventName) override;
    void LogEvent(const std::string& eventName, const Parameters& parameters) override;
    void LogEventOnce(const std::string& eventName) override;

    // The consent subscription calls this, first during Initialize. A value set by hand lasts only
    // until the next change of the Analytics consent.
    void SetConsent(bool hasConsent) override;
    void SetUserId(const std::string& userId) override;
    void SetUserPropertyString(const std::string& name, const std::string& value) override;

    // Empty until the request made in Initialize succeeds or SetAppInstanceId is called.
    const std::string& AppInstanceId() const override { return appInstanceId; }
    void SetAppInstanceId(std::string id) override { appInstanceId = std::move(id); }

protected:
    void Initialize() override;
    void Deinitialize() override { consentChanges.End(); }

private:
    std::string appInstanceId;
    // Must be kept as a member, since dropping it would end the following of consent.
    engine::Subscription consentChanges;
};

} // namespace Nembrio::Firebase
