#pragma once

#include "pluginmanager/common/PMSemafor.h"
#include "pluginmanager/platform/AndroidServices.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

class AndroidGameCenterProvider;
class AndroidSharingProvider;
class FacebookProvider;

// The platform manager of the game as players have it.
class AndroidPluginManager : public PlatformPluginManager {
    DESCRIBED(AndroidPluginManager)

public:
    void Initialize() override;
    void BlockBackFromBackground() override { ownReturns.Block(); }
    bool TryShowAd(const SharedAd& ad) override;
    bool TryShowMoreGames(const SharedAd& ad) override;
    PlatformServices& Services() override { return services; }

    void OnPaused(bool isPaused) override;

    // The system calls these by name, with a link that led the player here.
    void AfterDeepLink(const std::string& link);
    void FacebookDeepLinkCallback(const std::string& link);

    engine::Handle<AndroidGameCenterProvider> gameCenter;
    engine::Handle<AndroidSharingProvider> sharing;
    engine::Handle<FacebookProvider> facebook;

protected:
    void InitUtilityProviders() override;
    void InitAdProviders() override;

private:
    void InitPlist();
    void FollowSocialNetwork();
    void FollowGameServices();
    void SignInByItself();
    static bool ShowIn(const engine::Handle<IProvider>& provider, const Ad& ad);
    engine::Handle<IProvider> EnabledProvider(const Ad& ad) const; // one with full-screen adverts
    SharedAd PickAlternative(const Ad& ad) const;                  // none: the entry itself

    AndroidServices services{*this};
    PMSemafor ownReturns; // from where the game itself has sent the player
};

} // namespace PM
