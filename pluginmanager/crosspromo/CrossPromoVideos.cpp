/*
 * Takes the next promoted game for a location from its campaign and has the player of streams load
 * that game's video. Show then marks the game of the last Load as displayed and asks the player
 * for the video by the same name, which depends on kind.
 */
#include "pluginmanager/crosspromo/CrossPromoVideos.h"

#include "engine/base/Number.h"
#include "engine/device/Device.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/partners/VideoPlayer.h"

namespace PM {

using namespace engine;

DESCRIBE(CrossPromoVideos) {
    c.Base<Component>();
}

void CrossPromoVideos::Cache(const std::string& location, const std::string& variant) {
    Load(location) ? CacheSuccessEvent.Raise(app->AppId()) : CacheFailEvent.Raise(variant);
}

bool CrossPromoVideos::Load(const std::string& location) {
    PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    // Set on failure too: a failed load clears the game of an earlier one, and AppId then gives an
    // empty text.
    app = campaign ? campaign->GetNextApp(kind) : nullptr;
    if (!app) return false;
    PMCrossPromoVideoData video = app->GetVideo(kind).value();
    Device::Get<partners::VideoPlayer>().LoadStream(video.videoUrl, engine::ToText(video.videoDuration),
                                                    engine::ToText(video.videoExitTime), video.loop,
                                                    PlayersName());
    return true;
}

void CrossPromoVideos::Show() {
    if (app) app->WasDisplayed();
    Device::Get<partners::VideoPlayer>().ShowVideo(PlayersName());
}

} // namespace PM
