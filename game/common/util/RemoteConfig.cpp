/*
 * Reads named values from Firebase Remote Config and has them fetched. The typed getters go
 * through the text getter and Find, so a missing service and a missing name both end in the
 * caller's default. The fetcher only triggers requests; readers take whatever the service holds at
 * that moment.
 */
#include "game/common/util/RemoteConfig.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"

namespace Lotmark {

using namespace engine;

using Nembrio::Firebase::IFirebaseRemoteConfigService;

DESCRIBE(RemoteConfigFetcher) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{
        ClassOf<IFirebaseRemoteConfigService>(), ClassOf<Nembrio::Orvane::ITarselHostService>()});
}

std::string RemoteConfig::GetParameter(std::string_view name, const char* defaultValue) {
    const std::string* text = Find(name);
    // The default becomes a std::string, so it must not be null.
    return text ? *text : defaultValue;
}

int RemoteConfig::GetParameter(std::string_view name, int defaultValue) {
    return ParseInt(GetParameter(name, "")).value_or(defaultValue);
}

float RemoteConfig::GetParameter(std::string_view name, float defaultValue) {
    return ParseFloat(GetParameter(name, "")).value_or(defaultValue);
}

bool RemoteConfig::GetParameter(std::string_view name, bool defaultValue) {
    std::string text = GetParameter(name, "");
    // A text that is there but is not "true" reads as false, even if the default is true: "1"
    // gives false.
    return text.empty() ? defaultValue : EqualsIgnoringCase(text, "true");
}

// The text belongs to the service's configuration, so callers copy or parse it at once and do not
// keep the pointer.
const std::string* RemoteConfig::Find(std::string_view name) {
    auto service = Core::GetService<IFirebaseRemoteConfigService>();
    return service ? service->RemoteConfig().Find(name) : nullptr;
}

void RemoteConfigFetcher::Initialize() {
    auto fetch = [](bool isPaused) {
        if (!isPaused) Core::GetService<IFirebaseRemoteConfigService>()->FetchRemoteConfig();
    };
    returning = Core::TarselHost()->ApplicationPause.Add(fetch);
    // The start raises no return from a pause, so the first request is made by hand.
    fetch(false);
}

} // namespace Lotmark
