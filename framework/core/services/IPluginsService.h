#pragma once

#include "framework/core/services/ICoreService.h"

#include <string>

namespace Nembrio::Plugins {

// Reports what players do.
class ITracking {
public:
    virtual ~ITracking() = default;
    virtual void LogEvent(const std::string& eventName) = 0;
};

// Values that a server may change after the release.
class IConfig {
public:
    virtual ~IConfig() = default;
    virtual std::string GetParameter(const std::string& key, const std::string& defaultValue) = 0;

    engine::Event<> NewConfigDownloaded;
};

// What the system around the game asks of it.
class ISystem {
public:
    virtual ~ISystem() = default;

    engine::Event<> DisableAllTouches; // one of its own screens is up
    engine::Event<> EnableAllTouches;
};

// Adverts, sign-in, tracking and more from outside: `Core::Plugins()`.
class IPluginsService : public virtual ICoreService {
public:
    engine::Event<> Initialized; // once, as soon as IsInitialized is true

    virtual IConfig& Config() = 0;
    virtual ITracking& Tracking() = 0;
    virtual ISystem& System() = 0;
};

} // namespace Nembrio::Plugins
