#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Generic.h"
#include "engine/reflect/Value.h"
#include "framework/core/services/ICoreService.h"

namespace Nembrio::Firebase {

// Play statistics: `Core::GetService<IFirebaseService>()`. Events count only while the player's consent to
// analytics is granted.
class IFirebaseService : public virtual ICoreService {
public:
    // Values that are none, bools, texts, enumerations, int32, int64, floats or doubles; others are left out.
    using Parameters = engine::OrderedMap<std::string, engine::Value>;

    virtual void LogEvent(const std::string& eventName) = 0;
    virtual void LogEvent(const std::string& eventName, const Parameters& parameters) = 0;
    virtual void LogEventOnce(const std::string& eventName) = 0; // also across starts of the game

    virtual void SetConsent(bool hasConsent) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetUserPropertyString(const std::string& name, const std::string& value) = 0;

    virtual const std::string& AppInstanceId() const = 0; // empty until it is reported
    virtual void SetAppInstanceId(std::string id) = 0;
};

} // namespace Nembrio::Firebase
