#pragma once

#include "pluginmanager/bridges/AdInfo.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The plug-in manager's adverts over the whole screen, also those that it shows unasked.
class Interstitial : public Relaying<Nembrio::Plugins::IInterstitial> {
public:
    void Initialize() override;

    std::shared_ptr<const Nembrio::Plugins::IAdInfo> LastShown() const override { return lastShown; }
    const std::string& ShownVariant() const override { return shownVariant; } // of the last request
    bool IsShown() const override { return isShown; }

    void Show(const std::string& variant) override;
    void ShowCached(const std::string& variant) override;
    void Cache(const std::string& variant) override;

    void ShowMoreGames() override;
    bool IsMoreGamesAvailable() const override;

private:
    void Begin(const std::string& variant);
    void OnWillShow();
    void OnEnded();
    void OnFailed();

    std::shared_ptr<AdInfo> current; // what was asked for here and has not ended
    std::shared_ptr<const AdInfo> lastShown;
    std::string shownVariant;
    bool isShown = false;
};

} // namespace PM::CoreModule
