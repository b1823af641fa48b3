/*
 * Appends keys, log lines, user ids and errors as lines of text with a time in front to one file.
 * All of them go through Write, which alone decides whether anything is kept.
 */
#include "engine/device/CrashLog.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"

namespace engine {

namespace {

class CrashFile : public CrashLog {
public:
    void SetKey(std::string_view name, const Value& value) override {
        // The value goes through JsonValue so that all types of the variant become text in the
        // same way.
        std::string text = std::visit([](const auto& held) { return JsonValue(held).Text(); }, value);
        Write("Key " + std::string(name) + " = " + text);
    }
    void LogLine(std::string_view text) override { Write(text); }
    void SetUserId(std::string_view id) override { Write("User " + std::string(id)); }
    void LogError(std::string_view text) override { Write("Error " + std::string(text)); }
    void SetCollecting(bool newCollecting) override { isCollecting = newCollecting; }

private:
    void Write(std::string_view text) {
        // What comes while collecting is off is dropped, not kept for later. A key or user id set
        // before switching on has to be set again.
        if (!isCollecting) return;
        Append(folders.data / "crashes.txt", ToText(Clock::UtcNow(), "s") + " " + std::string(text) + "\n");
    }

    bool isCollecting = false;
};

} // namespace

CrashLog& CrashLog::StandIn() {
    static CrashLog& log = *new CrashFile;
    return log;
}

} // namespace engine
