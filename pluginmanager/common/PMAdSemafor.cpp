/*
 * Keeps a record of failures for each tag and answers whether that tag is to be left alone for
 * now. BanAd adds a failure, UnBanAd drops the record, and IsAdBanned may do either.
 */
#include "pluginmanager/common/PMAdSemafor.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

PMAdSemafor::PMAdSemafor(std::string adType, int maxTry) : adType(std::move(adType)), maxTry(maxTry) {
    if (PluginManager::IsPluginManagerReady()) SetConfiguration();
    // The callback captures this, so the object must stay where it is while the subscription
    // lasts.
    configurationChange =
        PlatformPluginManager::ConfigurationWasChangedEvent.Add([this] { SetConfiguration(); });
}

void PMAdSemafor::SetConfiguration() {
    std::string tries = PluginManager::GetRemoteParameter("PM_" + adType + "_BAN_TRY");
    // An empty parameter keeps the present value; an unreadable one sets the default, not the
    // constructor's maxTry.
    if (!tries.empty()) maxTry = ParseInt(tries).value_or(defaultTries);
    std::string seconds = PluginManager::GetRemoteParameter("PM_" + adType + "_BAN_TIME");
    if (!seconds.empty()) banSeconds = NumberIn(seconds).value_or(defaultSeconds);
}

void PMAdSemafor::BanAd(const std::string& tag) {
    Failures& record = failures[tag];
    ++record.count;
    record.lastTime = Clock::RealTime();
}

bool PMAdSemafor::IsAdBanned(const std::string& tag) {
    auto record = failures.find(tag);
    if (record == failures.end()) return false;
    // With maxTry 2 and one failure, the first question makes it 2 and still answers false; the
    // next answers true until banSeconds have passed.
    if (record->second.count < maxTry) {
        BanAd(tag);
        return false;
    }
    if (Clock::RealTime() - record->second.lastTime <= banSeconds) return true;
    failures.erase(record);
    return false;
}

} // namespace PM
