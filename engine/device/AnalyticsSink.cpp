#include "engine/device/AnalyticsSink.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"

#include <charconv>

namespace engine {

namespace {

// 4.99f is to read 4.99 in the file, and not 4.989999771118164.
double WithSameDigits(float number) {
    char digits[32];
    double wider = number;
    std::from_chars(digits, std::to_chars(digits, std::end(digits), number).ptr, wider);
    return wider;
}

JsonValue ToJson(const AnalyticsValue& value) {
    if (const float* number = std::get_if<float>(&value)) return JsonValue(WithSameDigits(*number));
    return std::visit(
        [](const auto& held) {
            if constexpr (std::is_same_v<std::remove_cvref_t<decltype(held)>, std::monostate>)
                return JsonValue();
            else
                return JsonValue(held);
        },
        value);
}

class AnalyticsFile : public AnalyticsSink {
public:
    void LogEvent(std::string_view name, const Values& values) override {
        if (!hasConsent) return;
        JsonValue list = JsonValue::Object();
        for (const auto& [valueName, value] : values) list.Set(valueName, ToJson(value));
        JsonValue line = JsonValue::Object({{"time", ToText(Clock::UtcNow(), "s")}, {"event", name}});
        if (!values.empty()) line.Set("values", list);
        if (!userId.empty()) line.Set("user", userId);
        if (properties.Size()) line.Set("properties", properties);
        Append(folders.data / "analytics.jsonl", line.Write() + "\n");
    }
    void SetConsent(bool newConsent) override { hasConsent = newConsent; }
    void SetUserId(std::string id) override { userId = std::move(id); }
    void SetUserProperty(std::string name, std::string value) override {
        properties.Set(name, std::move(value));
    }
    Answer<std::string> FetchInstanceId() override {
        return Answer<std::string>::Given(Device::Get<Machine>().InstallationId());
    }

private:
    bool hasConsent = false;
    std::string userId;
    JsonValue properties = JsonValue::Object();
};

} // namespace

AnalyticsSink& AnalyticsSink::StandIn() {
    static AnalyticsSink& sink = *new AnalyticsFile;
    return sink;
}

} // namespace engine
