#pragma once

#include "pluginmanager/common/Types.h"
#include "pluginmanager/common/Version.h"

#include <set>

namespace PM {

// The values that a server may change after the release: the main document, and the campaigns that it names
// one after another. Where two of them have the same key, the earlier one counts.
class PublisherConfig {
public:
    static PublisherConfig& Instance(); // not before XmlLoader runs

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
    bool CanRefreshConfig() const; // not while it reads
    void ApplyNewConfig(const TextMap& config);
    void TryGetLocalXml(); // in place of a server: a document that may lie in the game's own content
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
    PublisherConfig();

    void BeginReading();
    bool TurnsToReview(const TextMap& config, bool isMain);
    void BlockProviders(const TextMap& config);
    void LoadCampaign(const std::string& name);
    void LoadFurther(const std::string& url);
    void ConfigXmlReadFail(const std::string& url);
    void InitDefaultXmlParams();

    inline static std::string xmlUrl;
    bool readingXml = false;
    bool xmlWasRead = false;
    bool isConfigDownloaded = false;
    std::vector<TextMap> received; // in this chain, the main document first
    std::set<std::string> loaded;  // the addresses of its campaigns
    TextMap remoteParameters;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace PM
