#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class NavigationWindow;

// Puts the garages on the map in the scene of a garage, where no level starts the tracking.
class GarageMap final : public engine::Component {
    DESCRIBED(GarageMap)

public:
    inline static engine::Event<engine::Handle<NavigationWindow>> TrackingStarted;

    void OnStarted() override;
    void OnDestroyed() override;
};

} // namespace Lotmark
