/*
 * Gathers the banner, interstitial, video and icon bridges behind one interface. The game gets
 * references to the members, so these must not be used after this object is gone. The settings
 * that concern adverts as a whole are methods here.
 */
#pragma once

#include "pluginmanager/bridges/Banner.h"
#include "pluginmanager/bridges/InteractiveIcons.h"
#include "pluginmanager/bridges/Interstitial.h"
#include "pluginmanager/bridges/Video.h"

namespace PM::CoreModule {

// The four kinds of adverts.
class Ads : public Nembrio::Plugins::IAds {
public:
    Nembrio::Plugins::IBanner& Banner() override { return banner; }
    Nembrio::Plugins::IInterstitial& Interstitial() override { return interstitial; }
    Nembrio::Plugins::IVideo& Video() override { return video; }
    Nembrio::Plugins::IInteractiveIcons& InteractiveIcons() override { return interactiveIcons; }

    void Initialize() override;
    void Deinitialize() override;

    bool IsBackgroundAdActive() const override;
    void SetIsBackgroundAdActive(bool isActive) override;
    void BlockAdsAfterInapp() override;
    void SetAreBlocked(bool areBlocked) override;
    void SetUserId(const std::string& userId) override;

private:
    // The namespace is needed in these types, since inside the class the plain names mean the
    // getters above.
    CoreModule::Banner banner;
    CoreModule::Interstitial interstitial;
    CoreModule::Video video;
    CoreModule::InteractiveIcons interactiveIcons;
};

} // namespace PM::CoreModule
