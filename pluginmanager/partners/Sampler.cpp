#include "pluginmanager/partners/Sampler.h"

#include "engine/device/Device.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMediation.h"

namespace partners {

using namespace engine;

DESCRIBE(Sampler) {
    c.Base<Component>();
    c.METHOD(ShowInterstitial).METHOD(ShowModule).METHOD(ShowVideo).METHOD(ShowStrip).METHOD(HideStrip);
    c.METHOD(ShowStore);
}

void Sampler::OnCreated() {
    Device::Use<Apps>(SimulatedApps::Get());
    SimulatedMediation& mediation = SimulatedMediation::Get();
    SimulatedLeadbolt& leadbolt = SimulatedLeadbolt::Get();
    mediation.chance = leadbolt.chance = 1;
    mediation.loadSeconds = leadbolt.loadSeconds = 0;
    mediation.interstitialReady.Add(this, [&] { mediation.ShowInterstitial(); });
    leadbolt.moduleCached.Add(this, [&](const std::string& placement) { leadbolt.LoadModule(placement); });
    mediation.Start("");
}

void Sampler::ShowInterstitial() {
    Device::Get<Mediation>().LoadInterstitial();
}

void Sampler::ShowModule() {
    Device::Get<Leadbolt>().CacheModule("inapp");
}

void Sampler::ShowVideo() {
    Device::Get<Mediation>().ShowVideo();
}

void Sampler::ShowStrip() {
    Device::Get<Mediation>().LoadStrip(StripSize::Standard, StripPlace::BottomCentre);
}

void Sampler::HideStrip() {
    Device::Get<Mediation>().DestroyStrip();
}

void Sampler::ShowStore() {
    Device::Get<Apps>().OpenAddress("market://details?id=" + PromotedGame::Next().id);
}

} // namespace partners
