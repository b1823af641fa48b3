#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/common/IProvider.h"

#include <set>

namespace PM::Testing {

// Lists the partners, with buttons by which a tester tries each one's adverts. While one of these is on the
// screen, the list is away.
class ProvidersGUI : public engine::Component, public engine::GuiHook {
    DESCRIBED(ProvidersGUI)

public:
    void ShowProvidersGUI();
    void HideProvidersGUI();

    void CacheAd(const std::string& key, engine::Handle<IProvider> provider);
    void ShowAd(const std::string& key, engine::Handle<IProvider> provider, PMAdType type);

    void OnCreated() override;
    void OnFrame() override;
    void OnGui(engine::Gui& gui) override;

private:
    void FollowAdverts();
    void FollowFailure(const engine::Handle<IProvider>& provider);
    bool TryShow(const std::string& key, const engine::Handle<IProvider>& provider, PMAdType type);
    void HideBanner();
    void RefreshCachedStatus();
    void LoadProvidersConfig(std::string_view platform);

    void DrawSideButtons(engine::Gui& gui);
    void DrawWaiting(engine::Gui& gui) const;
    void DrawConfig(engine::Gui& gui, const engine::Rect& area);
    void DrawList(engine::Gui& gui, const engine::Rect& area);
    void DrawRow(engine::Gui& gui, const std::string& key, const engine::Handle<IProvider>& provider);
    void DrawTests(engine::Gui& gui, const std::string& key, const engine::Handle<IProvider>& provider);

    bool adIsCurrentlyDisplayed = false;
    std::string bannerShown;         // the key of its partner, whose strip this screen has shown
    std::set<std::string> cachedAds; // keys of those that have an advert
    std::set<std::string> availableVideoProviders; // keys of those that have a video
    std::string providersConfigText;               // in place of the list unless it is empty
    double lastCacheRefreshTime = 0;               // real seconds
    engine::Vector2 scrollPosition;
    std::vector<engine::Subscription> following;
    engine::Subscription failing; // of the advert on the screen
};

} // namespace PM::Testing
