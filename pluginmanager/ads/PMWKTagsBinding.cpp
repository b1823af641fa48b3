/*
 * Nothing is loaded or shown here: requests for tags end as lines in the log, and a caller gets
 * false whatever the type or placement, so it must be able to go on without such an advert.
 */
#include "pluginmanager/ads/PMWKTagsBinding.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;

void PMWKTagsBinding::LoadTag(const std::string& url, const std::string& type) {
    PMLogger::Info([&] { return "PMWKTagsBinding LoadInterstitial: " + url + " : " + type; });
}

bool PMWKTagsBinding::ShowTag(const std::string& type) {
    PMLogger::Info([&] { return "PMWKTagsBinding ShowTag: " + type; });
    return false;
}

bool PMWKTagsBinding::IsTagReady(const std::string&) {
    return false;
}

void PMWKTagsBinding::LoadWebView(const std::string& url) {
    // The address is opened only on systems below version 9; from 9 on, the call does nothing.
    if (PMNativeUtils::GetOSVersion() < 9) Device::Get<Apps>().OpenAddress(url);
}

} // namespace PM
