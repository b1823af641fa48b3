#include "game/ui/visibility/Conditions.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/progression/tutorials/TutorialsHandler.h"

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

bool ShowElementIfInTutorial::IsConditionFullfiled() {
    return TutorialsHandler::lobbyTutorialInProgress();
}

bool HideElementIfInReview::IsConditionFullfiled() {
    return Core::Plugins() && Core::Plugins()->Config().IsInReview();
}

} // namespace Lotmark
