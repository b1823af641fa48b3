#pragma once

#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/testplugins/TestEvent.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// An interstitial that nobody sees and that closes by itself.
class Interstitial : public TestPart<Plugins::IInterstitial> {
public:
    std::shared_ptr<const Plugins::IAdInfo> LastShown() const override { return lastShown; }
    const std::string& ShownVariant() const override { return shownVariant; }
    bool IsShown() const override { return isShown; }

    void Show(const std::string& variant) override;
    void ShowCached(const std::string& variant) override { Show(variant); }
    void Cache(const std::string& variant) override;
    void Hide(); // reports an end, whether one is shown or not

    void ShowMoreGames() override;
    bool IsMoreGamesAvailable() const override {
        return !node || node->ads.interstitial.isMoreGamesAvailable;
    }

private:
    void EndShow(const std::string& variant, bool succeeded);

    TestEvent showEvent; // of the latest show
    std::shared_ptr<const Plugins::IAdInfo> lastShown;
    std::string lastShownVariant;
    std::string shownVariant;
    bool isShown = false;
};

} // namespace Nembrio::TestPlugins
