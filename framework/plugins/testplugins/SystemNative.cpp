/*
 * Raises BackFromBackground from the host's pause event and logs the clipboard and vibration calls
 * without carrying them out.
 */
#include "framework/plugins/testplugins/SystemNative.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::TestPlugins {

void SystemNative::Initialize() {
    // This override replaces the base version, so it must call it to get the node.
    TestPart::Initialize();
    // The event reports both directions; only false, the return, is passed on. The handler holds
    // this, so Deinitialize has to end the subscription.
    pausing = Core::TarselHost()->ApplicationPause.Add([this](bool isPaused) {
        if (!isPaused) BackFromBackground.Raise();
    });
}

void SystemNative::CopyToClipboard(const std::string&) {
    Log::Info("Copy to clipboard");
}

void SystemNative::Vibrate(Plugins::VibrationLevel level) {
    Log::InfoFormat("Test Plugins Vibrate with level '{0}'", level);
}

void SystemNative::EnableOnDemandVibration() {
    Log::Info("Test Plugins Enable On Demand Vibration called. Vibration is not supported by test plugins");
}

void SystemNative::DisableOnDemandVibration() {
    Log::Info("Test Plugins Disable On Demand Vibration called. Vibration is not supported by test plugins");
}

} // namespace Nembrio::TestPlugins
