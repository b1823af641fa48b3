#include "game/screens/hud/HideElementOnEndGameAnimation.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/windows/Window.h"
#include "game/vehicles/cameras/EndGameAnimation.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(HideElementOnEndGameAnimation) {
    c.Base<Component>().FIELD(objectShouldBeReactivated);
}

// The property also tells of an animation that is cut short, and outlives the camera.
void HideElementOnEndGameAnimation::OnCreated() {
    if (!Core::IsInitialized()) return;
    isAnimationPlaying = Core::Data()->GetTemporaryProperty<bool>(
        OrbitingFollowCamera::EndGameAnimation::IsPlayingPropertyKey);
    isAnimationPlaying->ValueChanged.Add(this, &HideElementOnEndGameAnimation::FollowAnimation);
}

void HideElementOnEndGameAnimation::HideObject() {
    if (!IsActive()) return;
    objectBeenActive = true;
    Object().SetActive(false);
}

void HideElementOnEndGameAnimation::ShowObject() {
    if (!objectShouldBeReactivated || !std::exchange(objectBeenActive, false)) return;
    auto window = Get<Nembrio::UI::Window>(); // it may have been closed meanwhile
    if (!window || window->IsVisible()) Object().SetActive(true);
}

} // namespace Lotmark
