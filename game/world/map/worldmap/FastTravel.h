#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class GarageNavigationItem;
class NavigationItem;

// Offers to go straight to the garage that is selected on the map.
class FastTravel final : public engine::Component {
    DESCRIBED(FastTravel)

public:
    engine::Handle<engine::SceneObject> panel; // on the marker's card

    void SetTarget(engine::Handle<NavigationItem> item); // any but an open garage hides the panel
    void GoToTarget();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    engine::Handle<GarageNavigationItem> currentItem;
};

} // namespace Lotmark
