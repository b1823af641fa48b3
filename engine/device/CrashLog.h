#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// Collects what helps to understand a crash. The stand-in writes it to crashes.txt in the data folder; it
// collects nothing until it is switched on.
class CrashLog {
public:
    using Value = std::variant<std::string, std::int32_t, float, bool>;

    virtual ~CrashLog() = default;
    static CrashLog& StandIn();

    virtual void SetKey(std::string_view name, const Value& value) = 0;
    virtual void LogLine(std::string_view text) = 0;
    virtual void SetUserId(std::string_view id) = 0;
    virtual void LogError(std::string_view text) = 0;
    virtual void SetCollecting(bool isCollecting) = 0;
};

} // namespace engine
