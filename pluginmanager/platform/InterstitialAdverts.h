#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/PMSemafor.h"
#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

class PlatformPluginManager;

// Shows one full-screen advert at a time, or one page of more games. Each request first raises
// InterstitialWillShowEvent, for which the game falls silent, and then exactly one of EndOfAdEvent and
// AdFailEvent.
class InterstitialAdverts : public engine::Component {
    DESCRIBED(InterstitialAdverts)

public:
    static SharedAd LastAd(); // an entry without a name before the first

    void ShowAdIfPossible();
    void ShowAdWithVariant(const std::string& variant, bool alwaysShow);
    void ShowCachedAdWithVariant(const std::string& variant);
    void ShowMoreGames();
    void TryShowFirstAd(); // a partner with adverts has started

    // A partner tells how its advert has ended.
    void EndOfAd();
    void AdFail(); // outside of driving another one may take its place

    bool IsAnyOnScreen() const { return shown.IsBlocked(); }
    bool IsAdVisible() const; // also the one of the start
    double SecondsSinceLastAd() const;
    void ResetAdsDelay() { lastTime = longAgo; }

    void BlockAllAds(); // closes one that is on screen, where its partner can
    void UnlockAllAds() { isBlocked = false; }
    bool AreAllAdsBlocked() const { return isBlocked; }

    void OnCreated() override;

private:
    using Sequence = std::shared_ptr<AdSequenceReader>;
    using Attempt = bool (InterstitialAdverts::*)(const SharedAd& ad);
    using Show = bool (PlatformPluginManager::*)(const SharedAd& ad);

    PlatformPluginManager& Platform() const;
    void ShowNext(const Sequence& sequence, const std::string& name, bool alwaysShow);
    void Begin(bool withCachedAd);
    void Fail();

    SharedAd TryEach(Sequence sequence, Attempt attempt);
    bool TryInvokeAd(const SharedAd& ad);
    bool TryInvokeCachedAd(const SharedAd& ad);
    bool TryInvokeMoreGames(const SharedAd& ad);
    bool Ask(const SharedAd& ad, Show show);

    bool IsOurOwnTheSave() const;
    bool TryShowSaveAd();

    static constexpr double longAgo = -1000; // seconds

    PMSemafor shown{"AD"};
    SharedAd lastAd;
    double lastTime = longAgo; // when the last one was started, in real time
    int failures = 0;          // of one request
    bool isCachedAd = false;   // the last request was for one that is loaded
    bool isMoreGames = false;  // it was for the page of more games, which no advert can stand in for
    bool isBlocked = false;
    bool isFirst = true;
};

} // namespace PM
