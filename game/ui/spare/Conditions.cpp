/*
 * Answers the conditions that the base class asks for, from a global new player flag and the
 * plugins' configuration.
 */
#include "game/ui/spare/Conditions.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/common/Moment.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementIfInTutorial) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(HideElementIfInReview) {
    c.Base<UIShowElementWithConditionFullfiled>();
}
DESCRIBE(ShowOnApplePlatformOnly) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

bool ShowElementIfInTutorial::IsConditionFulfilled() {
    return Moment::isNewPlayer;
}

bool HideElementIfInReview::IsConditionFulfilled() {
    // Without a plugins service the answer is false, the same as for a build not in review.
    return Core::Plugins() && Core::Plugins()->Config().IsInReview();
}

} // namespace Lotmark
