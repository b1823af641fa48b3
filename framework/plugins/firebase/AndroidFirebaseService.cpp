/*
 * Passes events, user data and consent on to the device's AnalyticsSink. Initialize asks for the
 * instance identifier, which is stored when it arrives, and starts following the Analytics
 * consent, so SetConsent is called at once and after each change. Event parameters are converted
 * by ForAnalytics first, and LogEventOnce remembers in the preferences which events it has logged.
 */
#include "framework/plugins/firebase/AndroidFirebaseService.h"

#include "engine/device/AnalyticsSink.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/firebase/AnalyticsConsent.h"

namespace Nembrio::Firebase {

using namespace engine;

DESCRIBE(AndroidFirebaseService) {
    c.Base<CoreService, IFirebaseService>().With(RequiredServices{ClassOf<Privacy::IConsentService>()});
}

namespace {

// None for what an event can't carry.
std::optional<AnalyticsValue> ForAnalytics(const Value& value) {
    // An empty value is still carried, as an empty AnalyticsValue. That differs from the nullopt
    // at the end, which makes LogEvent leave the parameter out.
    if (value.IsNone()) return AnalyticsValue();
    if (const auto* flag = value.TryGet<bool>()) return *flag;
    if (const auto* number = value.TryGet<std::int32_t>()) return *number;
    if (const auto* number = value.TryGet<std::int64_t>()) return *number;
    if (const auto* number = value.TryGet<float>()) return *number;
    if (const auto* number = value.TryGet<double>()) return *number;
    if (const auto* text = value.TryGet<std::string>()) return *text;
    // Enumerations match none of the plain types above, so they are recognized by their class and
    // read through reflection.
    if (value.GetClass()->GetKind() == Kind::Enumeration)
        return ReadEnumeration(*value.GetClass(), value.Data());
    return std::nullopt;
}

} // namespace

void AndroidFirebaseService::Initialize() {
    Device::Get<AnalyticsSink>().FetchInstanceId().Then(this, [this](const Answer<std::string>& id) {
        // If the request fails, the identifier stays as it was, which is empty unless someone has
        // set it.
        if (id.Succeeded()) SetAppInstanceId(id.Value());
    });
    consentChanges = FollowAnalyticsConsent({this, &AndroidFirebaseService::SetConsent});
}

void AndroidFirebaseService::LogEvent(const std::string& eventName) {
    Device::Get<AnalyticsSink>().LogEvent(eventName);
}

void AndroidFirebaseService::LogEvent(const std::string& eventName, const Parameters& parameters) {
    AnalyticsSink::Values values;
    for (const auto& [name, value] : parameters) {
        // A parameter that can't be carried is skipped, and the event still goes out with the
        // rest.
        if (auto carried = ForAnalytics(value)) values.emplace_back(name, std::move(*carried));
    }
    Device::Get<AnalyticsSink>().LogEvent(eventName, values);
}

void AndroidFirebaseService::LogEventOnce(const std::string& eventName) {
    // For the event "start" the mark is "event_start_tracked". Changing this pattern would make
    // events that were already logged count as new.
    std::string mark = "event_" + eventName + "_tracked";
    if (preferences.GetInt(mark) != 0) return;
    // The mark is set before the event is handed on, so the name counts as tracked whatever the
    // sink does with the event.
    preferences.SetInt(mark, 1);
    LogEvent(eventName);
}

void AndroidFirebaseService::SetConsent(bool hasConsent) {
    Device::Get<AnalyticsSink>().SetConsent(hasConsent);
}

void AndroidFirebaseService::SetUserId(const std::string& userId) {
    Device::Get<AnalyticsSink>().SetUserId(userId);
}

void AndroidFirebaseService::SetUserPropertyString(const std::string& name, const std::string& value) {
    Device::Get<AnalyticsSink>().SetUserProperty(name, value);
}

} // namespace Nembrio::Firebase
