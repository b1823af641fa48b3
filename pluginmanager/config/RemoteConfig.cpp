/*
 * Asks XmlLoader for a document and passes its parameters on through events, without following
 * campaigns. Each loaded document raises both the event for its content and the one for the end,
 * in this order. Reading lasts until SetXmlWasRead is called.
 */
#include "pluginmanager/config/RemoteConfig.h"

#include "engine/base/Clock.h"
#include "pluginmanager/config/XmlLoader.h"

namespace PM {

using namespace engine;

RemoteConfig& RemoteConfig::Instance() {
    static RemoteConfig instance;
    return instance;
}

// The loader's events are not filtered by address, so this also hears of documents that others
// asked for.
RemoteConfig::RemoteConfig() : lastConfigRefresh(Clock::LocalNow()) {
    loaded =
        XmlLoader::Instance()->XmlLoadEvent.Add([this](const TextMap& config) { ApplyNewConfig(config); });
    failed = XmlLoader::Instance()->XmlLoadFailEvent.Add(
        [this](const std::string&) { RefreshConfigFailEvent.Raise(); });
}

void RemoteConfig::StartLoadingConfigXml() {
    StartLoadingConfigXml(xmlUrl);
}

void RemoteConfig::StartLoadingConfigXml(const std::string& configUrl) {
    readingXml = true;
    lastConfigRefresh = Clock::LocalNow();
    XmlLoader::Instance()->LoadXml(configUrl);
}

void RemoteConfig::ApplyNewConfig(const TextMap& config) {
    GotNewConfigEvent.Raise(config);
    AllConfigXmlsInterpretationEvent.Raise();
}

void RemoteConfig::SetXmlWasRead() {
    readingXml = false;
    xmlWasRead = true;
}

void RemoteConfig::LoadAllConfigsFromStack() {}

void RemoteConfig::UpdateConfigWithDiff(const ValueMap&) {}

} // namespace PM
