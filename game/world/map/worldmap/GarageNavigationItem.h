#pragma once

#include "game/world/map/GPSTargetNavigation.h"

namespace Lotmark {

namespace Garage {
class GarageInfo;
}

// The marker of a garage. A locked one says why instead of guiding there.
class GarageNavigationItem final : public GPSTargetNavigation {
    DESCRIBED(GarageNavigationItem)

public:
    bool IsAvailable() const;
    void OpenGaragePanel(); // goes there at once, and for free
    void HideMap();

    void SetGPSTarget() override;
    void Select() override;
    void Confirm() override; // from inside another garage it leads there

private:
    engine::Ref<Garage::GarageInfo> Info() const;
};

} // namespace Lotmark
