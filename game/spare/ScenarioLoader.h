#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Applies the app scenario that the settings ask for, if any, when its scene loads.
class ScenarioLoader : public engine::Component {
    DESCRIBED(ScenarioLoader)

public:
    void OnCreated() override;
};

} // namespace Lotmark
