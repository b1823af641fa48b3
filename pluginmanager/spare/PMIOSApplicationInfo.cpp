#include "pluginmanager/spare/PMIOSApplicationInfo.h"

#include "engine/base/Format.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;

DESCRIBE(PMIOSApplicationInfo) {
    c.Base<Component>();
}

namespace {

constexpr const char* lastAppInfoPref = "PM_LastInstallList"; // as the server wrote it
constexpr const char* wasRegisteredPref = "PM_WasInstallationRegistered";

Handle<PMIOSApplicationInfo> runningInfo;

ConsentStatus AnalyticsConsent() {
    Ref<IConsentService> service = Core::GetService<IConsentService>();
    return service ? service->GetConsentStatus(ConsentType::Analytics) : ConsentStatus::Unknown;
}

Wait UntilAnswered() {
    return Until([] { return AnalyticsConsent() != ConsentStatus::Unknown; });
}

bool MaySend() {
    return AnalyticsConsent() == ConsentStatus::Granted;
}

std::string DeviceId() {
    return MaySend() ? Md5(PMNativeUtils::GetAdvertisingId()) : "NO_CONSENT";
}

std::string OwnId() {
    return PluginManager::GetLocalParameter("appId");
}

std::string Signature(const std::string& text) {
    return Md5(PluginManager::GetLocalParameter("app_info_salt") + text);
}

// The good answers of the server. None when it reports a failure, or is something else.
JsonValue ReadAnswer(std::string_view text) {
    try {
        JsonValue answer = JsonValue::Read(text);
        if (answer["Ss"] == JsonValue(true)) return answer;
    } catch (const JsonError&) {
        PMLogger::Info("Ss not parsed");
    }
    return {};
}

std::optional<Texts> ReadApps(std::string_view text) {
    JsonValue answer = ReadAnswer(text);
    const JsonValue& ids = answer["Data"]["As"];
    if (ids.Kind() != JsonKind::List) {
        PMLogger::Info("No As found");
        return std::nullopt;
    }
    Texts apps;
    for (const JsonValue& id : ids.Items()) apps.push_back(id.Text());
    return apps;
}

} // namespace

void PMIOSApplicationInfo::Initialize(Handle<SceneObject> parent, const std::string& serverUrl) {
    PMLogger::Info("Start Application Info Initialization");
    runningInfo = this;
    if (parent) Object().SetParent(parent, false);
    if (!serverUrl.empty()) serverAddress = serverUrl;
    Start(Begin());
}

Routine PMIOSApplicationInfo::Begin() {
    co_await UntilAnswered();
    if (!MaySend()) co_return;
    TakeList(preferences.GetText(lastAppInfoPref));
    if (preferences.GetInt(wasRegisteredPref) != 0) {
        UpdateInstalledApps();
    } else {
        PMLogger::Info("PMIOSApplicationInfo :: Initialize :: RegisterAppInstallation");
        RegisterAppInstallation();
    }
    isInitialized = true;
}

// This app is always among them, whatever the server says.
void PMIOSApplicationInfo::TakeList(const std::string& text) {
    if (std::optional<Texts> apps = ReadApps(text)) installedApps = std::move(*apps);
    std::erase(installedApps, OwnId());
    installedApps.push_back(OwnId());
}

bool PMIOSApplicationInfo::HasServer() {
    if (serverAddress.empty()) serverAddress = PluginManager::GetParameter("app_info_server");
    if (serverAddress.empty())
        PMLogger::Info("Set 'app_info_server' in plist to be able to detect installed apps");
    return !serverAddress.empty();
}

void PMIOSApplicationInfo::RegisterAppInstallation() {
    if (!MaySend() || !HasServer()) return;
    std::string device = DeviceId(), app = OwnId();
    Web::Get(Format("{0}/cpdev/register?D={1}&A={2}&r={3}", serverAddress, device, app,
                    Signature(device + "_" + app + "_")))
        .Then(this, [](const Answer<HttpAnswer>& request) {
            if (!request.Value().Ok())
                return PMLogger::Info([&] { return "WWW Register error: " + request.Value().error; });
            bool isDone = !ReadAnswer(request.Value().Text()).IsNone();
            PMLogger::Info(isDone ? "=== App Registration success" : "=== App Registration failed");
            if (isDone) preferences.SetInt(wasRegisteredPref, 1);
        });
}

Routine PMIOSApplicationInfo::ReadList() {
    co_await UntilAnswered();
    if (!MaySend()) co_return;
    PMLogger::Info("PMIOSApplicationInfo : UpdateInstalledApps");
    registeredAppsUpdated = false;
    if (HasServer()) {
        std::string device = DeviceId();
        Answer<HttpAnswer> request =
            Web::Get(Format("{0}/cpdev/read?D={1}&r={2}", serverAddress, device, Signature(device + "_")));
        HttpAnswer answer = co_await request;
        if (!answer.Ok()) PMLogger::Info([&] { return "WWW error: " + answer.error; });
        if (answer.Ok() && ReadApps(answer.Text())) {
            TakeList(answer.Text());
            preferences.SetText(lastAppInfoPref, answer.Text());
        }
        registeredAppsUpdated = true;
        RegisteredAppsUpdatedEvent.Raise();
    }
    registeredAppsUpdated = true;
}

Routine PMIOSApplicationInfo::ChangeServer() {
    co_await UntilAnswered();
    std::string newAddress = PluginManager::GetParameter("app_info_server");
    if (!MaySend() || newAddress == serverAddress) co_return;
    PMLogger::Info("PMIOSApplicationInfo :: UpdateServerAddress :: RegisterAppInstallation");
    serverAddress = newAddress;
    UpdateInstalledApps();
    RegisterAppInstallation();
}

void PMIOSApplicationInfo::UpdateRegisteredApps() {
    if (isInitialized && runningInfo) runningInfo->UpdateInstalledApps();
}

bool PMIOSApplicationInfo::AppIsInstalled(const std::string& appId) {
    PMLogger::Info([&] { return "PMIOSApplicationInfo : IS APP INSTALLED: " + appId; }, LogPriority::Low);
    return std::ranges::find(installedApps, appId) != installedApps.end();
}

} // namespace PM
