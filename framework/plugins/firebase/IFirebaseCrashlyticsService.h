#pragma once

#include "framework/core/services/ICoreService.h"

#include <exception>
#include <string>
#include <variant>

namespace Nembrio::Firebase {

// Notes that help to understand a crash: `Core::GetService<IFirebaseCrashlyticsService>()`. They are kept
// only while the player's consent to analytics is granted.
class IFirebaseCrashlyticsService : public virtual ICoreService {
public:
    using KeyValue = std::variant<std::string, std::int32_t, float, bool>;

    virtual void SetCustomKey(const std::string& key, const KeyValue& value) = 0;
    virtual void LogMessage(const std::string& message) = 0;
    virtual void SetUserId(const std::string& identifier) = 0;
    virtual void LogException(const std::exception& exception) = 0;
    virtual void SetCrashlyticsCollectionEnabled(bool enabled) = 0;
};

} // namespace Nembrio::Firebase
