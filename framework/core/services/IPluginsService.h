#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/ICoreService.h"

#include <string>
#include <vector>

namespace engine {
class Value;
}

namespace Nembrio::Plugins {

// These stand in "framework/plugins/interfaces".
class IAds;
class IGameServices;
class ILocalNotification;
class IPrivacy;
class IPushNotification;
class ISocial;

using Texts = std::vector<std::string>;
using TextMap = engine::OrderedMap<std::string, std::string>;
using ValueMap = engine::OrderedMap<std::string, engine::Value>;

enum class GameState : std::int32_t { Gameplay = 0, MainMenu = 1, Store = 2 };
enum class VibrationLevel : std::int32_t { Lowest = 0, Low = 1, Medium = 2, High = 3, Highest = 4 };
enum class GameAnalyticsProgressionStatus : std::int32_t { Start = 1, Complete = 2, Fail = 3 };
enum class GameAnalyticsResourceFlowType : std::int32_t { Source = 1, Sink = 2 };

// One feature of the plug-ins. Its owner starts and stops it; many have nothing to do for that.
class IPlugin {
public:
    virtual ~IPlugin() = default;
    virtual void Initialize() {}
    virtual void Deinitialize() {}
};

// Reports what players do.
class ITracking : public IPlugin {
public:
    using Progress = GameAnalyticsProgressionStatus;

    virtual void LogEvent(const std::string& eventName) = 0;
    virtual void LogEvent(const std::string& eventName, const TextMap& parameters) = 0;
    virtual void LogFiksuEvent(const std::string& eventName) = 0;
    virtual void LogGAEvent(const Texts& parameters) = 0;
    virtual void LogGAEvent(const Texts& parameters, float value) = 0;
    virtual void LogGABusinessEvent(const std::string& currency, int amount, const std::string& itemType,
                                    const std::string& itemId, const std::string& cartType,
                                    const std::string& receipt) = 0;
    virtual void LogGAProgressionEvent(Progress status, const std::string& progression1,
                                       const std::string& progression2, const std::string& progression3) = 0;
    virtual void LogGAProgressionEvent(Progress status, const std::string& progression1,
                                       const std::string& progression2, const std::string& progression3,
                                       int score) = 0;
    virtual void LogGAResourcessEvent(GameAnalyticsResourceFlowType flowType, const std::string& currency,
                                      int amount, const std::string& itemType, const std::string& itemId) = 0;

    // Exponea is no longer supported: new code uses none of what follows, and the events never come.
    virtual void IdentifyExponeaUser(const std::string& /*userIdentity*/) {}
    virtual void UpdateExponeaParameter(const std::string& /*key*/, const engine::Value&) {}
    virtual void UpdateExponeaParameters(const ValueMap&) {}
    virtual void LogExponeaEvent(const std::string& /*eventName*/) {}
    virtual void LogExponeaEvent(const std::string& /*eventName*/, const ValueMap&) {}
    virtual std::string GetExponeaInappBaseCost(const std::string& /*inappId*/) { return ""; }
    virtual int GetExponeaSessionNumber() { return 0; }

    engine::Event<> ExponeaReady;
    engine::Event<> ExponeaSessionEnded;
    engine::Event<> ExponeaSessionStarted;
    engine::Event<> ExponeaFirstRan;
    engine::Event<> ExponeaParametersUpdateRequired;
    engine::Event<const std::string&, const std::string&, const std::string&, const std::string&>
        ExponeaPurchaseSuccessful;
};

// Values that a server may change after the release.
class IConfig : public IPlugin {
public:
    engine::Event<> NewConfigDownloaded;

    virtual bool IsConfigDownloaded() const = 0;
    virtual bool IsInReview() const = 0; // a store is still examining this version
    // A key that is missing is no fault and logs nothing.
    virtual std::string GetParameter(const std::string& key, const std::string& defaultValue) = 0;
    std::string GetParameter(const std::string& key) { return GetParameter(key, ""); }
};

// The system around the game.
class ISystem : public IPlugin {
public:
    engine::Event<> DisableAllTouches; // one of its own screens is up
    engine::Event<> EnableAllTouches;
    engine::Event<> BackFromBackground;
    engine::Event<const std::string&> StartWithShortcutItem;

    virtual void CopyToClipboard(const std::string& text) = 0;
    virtual std::string GetDeviceLocalization() const = 0; // "US"
    virtual std::string GetDeviceLanguage() const = 0;     // "en"
    virtual std::string GetDeviceTypeString() const = 0;

    virtual void Vibrate(VibrationLevel level) = 0;
    void Vibrate() { Vibrate(VibrationLevel::Medium); }
    virtual void EnableOnDemandVibration() = 0;
    virtual void DisableOnDemandVibration() = 0;
    virtual bool IsOnDemandVibrationEnabled() const = 0;
};

// Adverts, sign-in, tracking and more from outside: `Core::Plugins()`. Its parts live as long as it does.
class IPluginsService : public virtual ICoreService {
public:
    engine::Event<> Initialized; // once for each start; IsInitialized may turn true only after it

    virtual Plugins::GameState GameState() const = 0;
    virtual void SetGameState(Plugins::GameState gameState) = 0;

    virtual IAds& Ads() = 0;
    virtual ISocial& Social() = 0;
    virtual ISystem& System() = 0;
    virtual IPushNotification& PushNotification() = 0;
    virtual ILocalNotification& LocalNotification() = 0;
    virtual ITracking& Tracking() = 0;
    virtual IConfig& Config() = 0;
    virtual IGameServices& GameServices() = 0;

    // Always throws.
    [[deprecated(
        "Core.Plugins.Privacy is obsolete. Use Core.GetService<IConsentService>() instead.")]] IPrivacy&
    Privacy() {
        throw std::logic_error(
            "Privacy is no longer implemented. Used Core.GetService<IConsentService>() instead.");
    }
};

} // namespace Nembrio::Plugins
