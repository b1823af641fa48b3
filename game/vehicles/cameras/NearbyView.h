#pragma once

#include "engine/scene/Component.h"
#include "game/vehicles/cameras/PassingView.h"

namespace Lotmark {
class CompoundVehicle;
}

namespace Lotmark::Cameras {

// Base of what raises the chase view while the player manoeuvres near its object.
class NearbyView : public engine::Component {
    DESCRIBED(NearbyView)

public:
    float reach = 14;      // metres from the object
    float pitch = 30;      // degrees
    float farther = 1.33f; // times the usual distance

    void OnFrame() override;
    void OnDisabled() override { view.End(); }

protected:
    virtual bool IsWantedBy(const CompoundVehicle& vehicle) const = 0; // when it is near

private:
    bool IsWanted() const;
    void Show();

    PassingView view;
};

} // namespace Lotmark::Cameras
