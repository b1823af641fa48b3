#pragma once

#include "engine/scene/Component.h"

namespace Tutorials {

// The arrows lead to its object in a level that loads while this tutorial runs.
class TutorialDestination final : public engine::Component {
    DESCRIBED(TutorialDestination)

public:
    std::string tutorialID;

    void OnCreated() override;

private:
    void Guide();
};

} // namespace Tutorials
