#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

namespace Garage {
class GarageInfo;
}

// The place in the town at which a garage or its dealer is entered.
class GarageTrigger : public engine::Component {
    DESCRIBED(GarageTrigger)

public:
    static void ExplainLock(const Garage::GarageInfo& garage); // with a popup, for those that have one

    std::string garageToLoad; // its id
    bool isCarDealer = false;

    engine::Ref<Garage::GarageInfo> Info() const; // none for an unknown id
};

} // namespace Lotmark
