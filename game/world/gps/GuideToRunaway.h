#pragma once

#include "engine/scene/Component.h"

namespace TrafficSystem::GPS {

// Has the arrows on the road lead to a car that flees, wherever it is by now.
class GuideToRunaway final : public engine::Component {
    DESCRIBED(GuideToRunaway)

public:
    std::string runawayTag;

    void OnStarted() override { Start(Guide()); }

private:
    engine::Routine Guide();
};

} // namespace TrafficSystem::GPS
