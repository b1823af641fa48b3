#include "pluginmanager/ads/PMBannersMechanism.h"

namespace PM {

using namespace engine;

DESCRIBE(PMBannersMechanism) {
    c.Base<Component>();
}

void PMBannersMechanism::Initialize(Handle<SceneObject> parent, Handle<PlatformPluginManager>) {
    Object().SetParent(parent, false);
}

void PMBannersMechanism::SetConfiguration() {}

void PMBannersMechanism::AddProvider(const std::string&, Handle<IBannerProvider>) {}

void PMBannersMechanism::ClearSequences() {}

void PMBannersMechanism::AddSequence(const std::string&, std::shared_ptr<AdSequenceReader>) {}

void PMBannersMechanism::ShowBanner(BannerPosition) {}

void PMBannersMechanism::ShowBannerWithVariant(const std::string&, BannerPosition) {}

void PMBannersMechanism::HideBanner() {}

void PMBannersMechanism::HideBannerIfShowed() {}

void PMBannersMechanism::ReloadBanner() {}

void PMBannersMechanism::BannerCanBeShowed() {}

void PMBannersMechanism::GameStateWasChange() {}

} // namespace PM
