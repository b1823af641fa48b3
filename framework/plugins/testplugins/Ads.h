/*
 * Bundles the four test adverts behind one plug-in, so that starting or stopping it starts or
 * stops them all. The accessors hand out references to members, which live as long as this object.
 * Calls that concern all adverts change no advert here: they log, keep a flag or do nothing.
 */
#pragma once

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/Banner.h"
#include "framework/plugins/testplugins/InteractiveIcons.h"
#include "framework/plugins/testplugins/Interstitial.h"
#include "framework/plugins/testplugins/Video.h"

namespace Nembrio::TestPlugins {

// The four kinds of test adverts.
class Ads : public Plugins::IAds {
public:
    Plugins::IBanner& Banner() override { return banner; }
    Plugins::IInterstitial& Interstitial() override { return interstitial; }
    Plugins::IVideo& Video() override { return video; }
    Plugins::IInteractiveIcons& InteractiveIcons() override { return interactiveIcons; }

    void Initialize() override {
        for (IPlugin* part : Parts()) part->Initialize();
    }
    // Runs in the same order as the start, banner first, and not in reverse.
    void Deinitialize() override {
        for (IPlugin* part : Parts()) part->Deinitialize();
    }

    bool IsBackgroundAdActive() const override { return isBackgroundAdActive; }
    void SetIsBackgroundAdActive(bool isActive) override { isBackgroundAdActive = isActive; }
    void BlockAdsAfterInapp() override { Log::Info("BlockAdsAfterInapp"); }
    void SetAreBlocked(bool) override {}
    void SetUserId(const std::string& userId) override { Log::InfoFormat("SetUserId to '{0}'", userId); }

private:
    // A further kind of advert has to be added here, with the count raised, or it is neither
    // started nor stopped.
    std::array<IPlugin*, 4> Parts() { return {&banner, &interstitial, &video, &interactiveIcons}; }

    // The namespace is needed because inside this class the plain name Banner means the method.
    TestPlugins::Banner banner;
    TestPlugins::Interstitial interstitial;
    TestPlugins::Video video;
    TestPlugins::InteractiveIcons interactiveIcons;
    bool isBackgroundAdActive = false;
};

} // namespace Nembrio::TestPlugins
