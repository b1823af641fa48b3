#pragma once

#include "engine/ui/Selectable.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

// A panel whose parts slide in when it is shown; some further objects follow a moment later.
class PanelWithEffects : public engine::Component {
    DESCRIBED(PanelWithEffects)

public:
    std::vector<engine::Handle<engine::SceneObject>> objectsToShow;
    engine::Handle<engine::Selectable> entry; // on another panel, which leads here

    void Initialize(); // finds the parts; before the first show
    void PlayShowEffects();
    void ShowPanel();
    void HidePanel(); // at once

private:
    engine::Routine ShowObjectsSoon();
    void SetObjectsActive(bool active);

    std::vector<engine::Handle<SlideInEffect>> slideInEffects;
};

} // namespace Lotmark
