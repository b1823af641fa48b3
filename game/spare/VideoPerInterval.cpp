/*
 * Decides at every call whether a video is due, then waits for the next level to load before
 * showing it. The interval comes from a remote parameter, read once at the start.
 */
#include "game/spare/VideoPerInterval.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/services/RateMe.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VideoPerInterval) {
    c.Base<Component>().FIELD(remoteParameterKey).FIELD(videoKey).METHOD(TryShowAfterLevelLoaded);
}

void VideoPerInterval::OnStarted() {
    // A missing parameter gives 3; text that isn't a number gives 0, which turns the videos off.
    interval = ParseInt(Core::Plugins()->Config().GetParameter(remoteParameterKey, "3")).value_or(0);
}

void VideoPerInterval::TryShowAfterLevelLoaded() {
    if (interval == 0 || Moment::IsLesson() || RateMe::RateMeInProgress) return;
    // Calls that returned above aren't counted. An interval of 3 picks the first, fourth and
    // seventh counted call.
    if (counter++ % interval == 0) loading = GameplayEvents::LevelLoaded.Add({this, &VideoPerInterval::Show});
}

void VideoPerInterval::Show() {
    loading.End();
    Core::Adverts()->Videos().Show(videoKey);
}

} // namespace Lotmark
