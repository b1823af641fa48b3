/*
 * Declares the device part, which forwards calls and follows the manager's events; its one piece
 * of state is the count of touch blocks still open.
 */
#pragma once

#include "framework/core/services/IPluginsService.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The machine as the plug-in manager sees it.
class SystemNative : public Relaying<Nembrio::Plugins::ISystem> {
public:
    void Initialize() override;

    void CopyToClipboard(const std::string& text) override;
    std::string GetDeviceLocalization() const override;
    std::string GetDeviceLanguage() const override;
    std::string GetDeviceTypeString() const override;

    void Vibrate(Nembrio::Plugins::VibrationLevel level) override;
    void EnableOnDemandVibration() override;
    void DisableOnDemandVibration() override;
    bool IsOnDemandVibrationEnabled() const override;

private:
    // These two answer the manager's events and together keep touchesTaken at 0 or above.
    void OnTouchesDisabled();
    void OnTouchesEnabled();

    int touchesTaken = 0; // and not given back
};

} // namespace PM::CoreModule
