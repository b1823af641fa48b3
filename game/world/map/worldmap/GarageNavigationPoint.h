#pragma once

#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

namespace Garage {
class GarageInfo;
}

// Shows the garage or dealer of the GarageTrigger on its object.
class GarageNavigationPoint final : public NavigationPoint {
    DESCRIBED(GarageNavigationPoint)

public:
    bool handleGarageMap = false; // it also shows on the map inside a garage
    bool enableInTutorial = false;

    engine::Ref<Lotmark::Garage::GarageInfo> Garage() const; // none when the trigger names none
    bool IsCarDealer() const;

    void OnCreated() override;
};

} // namespace Lotmark
