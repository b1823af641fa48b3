#pragma once

#include "pluginmanager/common/Types.h"
#include "pluginmanager/common/Version.h"

namespace PM {

// The values that a server may change after the release: the main document, and the campaigns that it names
// one after another.
class RemoteConfig {
public:
    static RemoteConfig& Instance(); // not before XmlLoader runs

    static const std::string& XmlUrl() { return xmlUrl; } // of the main document
    static void SetXmlUrl(std::string url) { xmlUrl = std::move(url); }

    // What the platform manager follows.
    engine::Event<const TextMap&> GotNewConfigEvent;
    engine::Event<const TextMap&> LoadSequencesEvent;
    engine::Event<const Texts&> BlockProvidersEvent;
    engine::Event<> TryShowFirstCPEvent;
    engine::Event<> RefreshConfigFailEvent;
    engine::Event<> InitDefaultXmlParamsEvent;
    engine::Event<> AllConfigXmlsInterpretationEvent; // the last document has been applied

    void StartLoadingConfigXml();
    void StartLoadingConfigXml(const std::string& configUrl);
    bool CanRefreshConfig() const { return !readingXml; }
    void ApplyNewConfig(const TextMap& config);
    void SetXmlWasRead();

    bool ReadingXml() const { return readingXml; }
    bool XmlWasRead() const { return xmlWasRead; } // once, or given up
    bool IsConfigDownloaded() const { return isConfigDownloaded; }

    const TextMap& RemoteParameters() const { return remoteParameters; }
    void ClearRemoteParameters() { remoteParameters.Clear(); }
    void LoadAllConfigsFromStack(); // merges what was received into the parameters
    void UpdateConfigWithDiff(const ValueMap& diff);

    // Rests between adverts, in seconds, and other main values; the configuration sets them.
    bool noAdsInFirstSession = false;
    bool doubleAdsOn = false;
    float delayBetweenAds = 0;
    float delayBeforeFirstAd = 0;
    float delayBeforeFirstAdInFirstSession = 0;
    std::string updateString;
    Version actualVersionOnAppstore;
    engine::DateTime lastConfigRefresh; // local

private:
    RemoteConfig();

    inline static std::string xmlUrl;
    bool readingXml = false;
    bool xmlWasRead = false;
    bool isConfigDownloaded = false;
    TextMap remoteParameters;
    engine::Subscription loaded, failed;
};

} // namespace PM
