/*
 * Forwards device calls to the plug-in manager and brings its touch, background and shortcut
 * events to the game. Touch events are counted on the way, so that an enable is passed on only if
 * a disable was passed on before it. The subscriptions last from Initialize to the base's
 * Deinitialize.
 */
#include "pluginmanager/bridges/SystemNative.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void SystemNative::Initialize() {
    Follow(PluginManager::DisableAllTouchesEvent, [this] { OnTouchesDisabled(); });
    Follow(PluginManager::EnableAllTouchesEvent, [this] { OnTouchesEnabled(); });
    Relay(PluginManager::BackFromBackgroundEvent, BackFromBackground);
    Relay(PluginManager::StartWithShortcutItemEvent, StartWithShortcutItem);
}

// Nested disables are each counted and raised: after two of them, two enables are passed on and a
// third is not.
void SystemNative::OnTouchesDisabled() {
    ++touchesTaken;
    DisableAllTouches.Raise();
}

// A partner may have taken them when another service ran: the game of this one was never blocked.
void SystemNative::OnTouchesEnabled() {
    if (touchesTaken == 0) return;
    --touchesTaken;
    EnableAllTouches.Raise();
}

void SystemNative::CopyToClipboard(const std::string& text) {
    PluginManager::CopyToClipboard(text);
}

std::string SystemNative::GetDeviceLocalization() const {
    return PluginManager::GetDeviceLocalization();
}

std::string SystemNative::GetDeviceLanguage() const {
    return PluginManager::GetDeviceLanguage();
}

std::string SystemNative::GetDeviceTypeString() const {
    return PluginManager::GetDeviceTypeString();
}

void SystemNative::Vibrate(Nembrio::Plugins::VibrationLevel level) {
    // A level outside Lowest to Highest, such as one cast from a number, goes on as Medium.
    bool isKnown = level >= VibrationLevel::Lowest && level <= VibrationLevel::Highest;
    PluginManager::Vibrate(isKnown ? level : VibrationLevel::Medium);
}

void SystemNative::EnableOnDemandVibration() {
    PluginManager::EnableOnDemandVibration();
}

void SystemNative::DisableOnDemandVibration() {
    PluginManager::DisableOnDemandVibration();
}

bool SystemNative::IsOnDemandVibrationEnabled() const {
    return PluginManager::IsOnDemandVibrationEnabled();
}

} // namespace PM::CoreModule
