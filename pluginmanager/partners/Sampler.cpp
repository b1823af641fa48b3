/*
 * Turns presses of buttons into calls to the partners, so that their screens can be tried by hand.
 * OnCreated must run first: it puts the simulated apps in place, sets up both advert networks and
 * starts the mediation, the game services and the social network. For interstitials and modules
 * the button only loads; the event that reports the finished load then shows the advert. The
 * remaining buttons ask their partner directly and wait for no answer.
 */
#include "pluginmanager/partners/Sampler.h"

#include "engine/device/Device.h"
#include "engine/device/SocialPlatform.h"
#include "pluginmanager/partners/GameServices.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/partners/SocialNetwork.h"

namespace partners {

using namespace engine;

DESCRIBE(Sampler) {
    c.Base<Component>();
    c.METHOD(ShowInterstitial).METHOD(ShowModule).METHOD(ShowVideo).METHOD(ShowStrip).METHOD(HideStrip);
    c.METHOD(ShowStore).METHOD(ShowSignIn).METHOD(ShowBoards).METHOD(ShowAchievements);
    c.METHOD(ShowSavedGames).METHOD(ShowPost).METHOD(ShowInvitation);
}

void Sampler::OnCreated() {
    Device::Use<Apps>(SimulatedApps::Get());
    SimulatedMediation& mediation = SimulatedMediation::Get();
    SimulatedLeadbolt& leadbolt = SimulatedLeadbolt::Get();
    // These come before Start, because Start already begins to load the first video.
    mediation.chance = leadbolt.chance = 1;
    mediation.loadSeconds = leadbolt.loadSeconds = 0;
    mediation.interstitialReady.Add(this, [&] { mediation.ShowInterstitial(); });
    // LoadModule takes the placement out of the cache as it shows it, so each press has to cache
    // it anew.
    leadbolt.moduleCached.Add(this, [&](const std::string& placement) { leadbolt.LoadModule(placement); });
    // Without this the simulated mediation would ignore LoadInterstitial and LoadStrip.
    mediation.Start("");
    Device::Get<GameServices>().Activate({});
    Device::Get<SocialNetwork>().Initialize({});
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
    Device::Get<Mediation>().LoadStrip(StripSize::Standard, StripPlace::BottomCenter);
}

void Sampler::HideStrip() {
    Device::Get<Mediation>().DestroyStrip();
}

void Sampler::ShowStore() {
    Device::Get<Apps>().OpenAddress("market://details?id=" + PromotedGame::Next().id);
}

void Sampler::ShowSignIn() {
    Device::Get<SocialPlatform>().SignIn();
    Device::Get<SocialNetwork>().LogIn({});
}

void Sampler::ShowBoards() {
    Device::Get<SocialPlatform>().ShowLeaderboards();
}

void Sampler::ShowAchievements() {
    Device::Get<SocialPlatform>().ShowAchievements();
}

void Sampler::ShowSavedGames() {
    // Offers at most five games. The simulated services open no screen unless the player is signed
    // in, so ShowSignIn comes first.
    Device::Get<GameServices>().Select("Select saved game", 5, false, false);
}

void Sampler::ShowPost() {
    FeedPost post;
    post.linkName = "What a drive";
    post.description = "Once around the town without a scratch";
    post.link = "https://drive.example";
    post.picture = "content:Partners/Games/town.fiddlefox/16x9";
    Device::Get<SocialNetwork>().Share(std::move(post));
}

void Sampler::ShowInvitation() {
    PeopleRequest request;
    request.title = "Come along";
    request.message = "There is a seat free beside me. https://drive.example";
    request.to = {"amal", "dov"};
    Device::Get<SocialNetwork>().Request(std::move(request));
}

} // namespace partners
