#pragma once

#include "pluginmanager/api/PlatformServices.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/PMAdSemafor.h"
#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

class AdvertGate;
class Exclusions;
class FrameRate;
class InterstitialAdverts;
class InterstitialCache;
class MainParameters;
class OtherAdverts;
class PMAdTracker;
class PMBannersMechanism;
class PMFreePointsEarning;
class PMInteractiveIconsManager;
class PMProvidersManager;
class ProviderStart;
class ServerReminders;
class Sessions;
class TouchOwners;

// Starts everything behind PluginManager and tells when it is ready: once the start has been gone through, a
// configuration has been read or given up, and the campaigns are known. It stays small: each kind of work is
// a component of its own on the same object.
class PlatformPluginManager : public engine::Component {
    DESCRIBED(PlatformPluginManager)

public:
    // Starts the plug-in manager where that is permitted.
    static engine::Handle<PlatformPluginManager> Instance();

    inline static engine::Event<> ConfigurationWasChangedEvent; // after each applied configuration

    virtual void Initialize();
    void IsInitialized(); // the start has been gone through

    bool IsPluginManagerReady() const;
    bool IsConfigDownloaded() const;
    bool IsFirstSession() const { return firstSession; }
    void EndFirstSession() { firstSession = false; }
    bool IsFirstLaunch() const { return firstLaunch; } // the first since the installation

    const TextMap& LocalParameters() const { return localParameters; }
    const TextMap& RemoteParameters() const;
    const std::string& Country() const { return country; }             // two letters
    const Texts& BlockedProviders() const { return blockedProviders; } // tags that may not start here
    const std::string& UserId() const { return userId; }
    void SetUserId(const std::string& userId);

    // A second server for documents, for those who ask it.
    bool CanUseBackupXmlServer() const;
    std::string GetBackupXmlServer() const; // ends with a slash

    // The player is about to be sent out of the game: his next return is none from the background.
    virtual void BlockBackFromBackground() = 0;
    virtual bool TryShowAd(const SharedAd& ad) = 0;
    virtual bool TryShowMoreGames(const SharedAd& ad) = 0;
    virtual PlatformServices& Services() = 0;

    // Its parts
    engine::Handle<ProviderStart> providerStart;
    engine::Handle<MainParameters> mainParameters;
    engine::Handle<AdvertGate> advertGate;
    engine::Handle<InterstitialCache> interstitialCache;
    engine::Handle<InterstitialAdverts> interstitials;
    engine::Handle<OtherAdverts> otherAdverts;
    engine::Handle<Sessions> sessions;
    engine::Handle<ServerReminders> reminders;
    engine::Handle<Exclusions> exclusions;
    engine::Handle<TouchOwners> touchOwners;

    // What it has started
    engine::Handle<FrameRate> frameRate;
    engine::Handle<PMAdTracker> adTracker;
    engine::Handle<PMBannersMechanism> bannersMechanism;
    engine::Handle<PMProvidersManager> providers;
    engine::Handle<PMFreePointsEarning> freePoints;
    engine::Handle<PMInteractiveIconsManager> interactiveIcons;

    void OnCreated() override;

protected:
    virtual void InitUtilityProviders() = 0;
    virtual void InitAdProviders() = 0; // also after each later configuration

    // Makes a partner that has no record, on an object of its own, and registers it under these tags.
    template <class T>
    engine::Handle<T> StartProvider(const std::string& name, const Texts& tags, const Texts& ids = {}) {
        engine::Handle<T> provider = Child<T>(name);
        StartProvider(provider, tags, ids);
        return provider;
    }

    TextMap localParameters;

private:
    template <class T>
    engine::Handle<T> Child(const std::string& name) {
        return Object().CreateChild(name)->Add<T>();
    }
    void StartProvider(engine::Handle<IProvider> provider, const Texts& tags, const Texts& ids);
    static bool IsFirst(std::string_view preference);
    void StartParts();
    void PassOnEvents();
    void FollowConfiguration();
    void AllConfigXmlsInterpretation();
    void ConfigXmlReadFail();
    void SetXmlWasRead();
    void WaitForCrossPromotion();
    void OnPluginManagerIsReady();

    std::string country;
    std::string userId;
    Texts blockedProviders;
    bool firstLaunch = false;
    bool firstSession = false;
    bool isInitialized = false;
    engine::Subscription crossPromotion;
};

} // namespace PM
