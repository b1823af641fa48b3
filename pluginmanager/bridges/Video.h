#pragma once

#include "pluginmanager/bridges/AdInfo.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The plug-in manager's videos in return for a reward. While the end of one is told, the next may begin.
class Video : public Relaying<Nembrio::Plugins::IVideo> {
public:
    void Initialize() override;

    std::shared_ptr<const Nembrio::Plugins::IAdInfo> LastShown() const override { return lastShown; }
    const std::string& ShownVariant() const override { return shownVariant; }
    bool IsShowing() const override { return isShowing; }

    void Show(const std::string& variant, const std::string& placement) override;
    void Show(const std::string& variant) override;
    void Cache(const std::string& variant) override;
    bool IsAvailable(const std::string& variant) override;

private:
    void PrepareVideoShow(const std::string& variant);
    void OnEnded(const Nembrio::Plugins::VariantEvent& outcome, const char* eventName);

    engine::OrderedMap<std::string, bool> lastAvailable; // by variant
    std::shared_ptr<AdInfo> current;                     // what was asked for here and has not ended
    std::shared_ptr<const AdInfo> lastShown;
    std::string shownVariant;
    bool isShowing = false;
};

} // namespace PM::CoreModule
