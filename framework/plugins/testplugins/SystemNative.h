/*
 * Declares the device part: its locale, language and type are texts from the configuration node,
 * and a subscription to the host's pause event spans the time from Initialize to Deinitialize.
 */
#pragma once

#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// A made-up device. Only the return from the background is real.
class SystemNative : public TestPart<Plugins::ISystem> {
public:
    void Initialize() override;
    void Deinitialize() override { pausing.End(); }

    void CopyToClipboard(const std::string& text) override;
    // Empty before Initialize, "US" afterwards unless configured otherwise.
    std::string GetDeviceLocalization() const override { return node ? node->system.deviceLocalization : ""; }
    std::string GetDeviceLanguage() const override { return node ? node->system.deviceLanguage : ""; }
    std::string GetDeviceTypeString() const override { return node ? node->system.deviceTypeString : ""; }

    void Vibrate(Plugins::VibrationLevel level) override;
    void EnableOnDemandVibration() override;
    void DisableOnDemandVibration() override;
    // Stays false even after EnableOnDemandVibration, which only logs.
    bool IsOnDemandVibrationEnabled() const override { return false; }

private:
    engine::Subscription pausing;
};

} // namespace Nembrio::TestPlugins
