#pragma once

#include "engine/scene/Component.h"
#include "game/vehicles/cameras/PassingView.h"

namespace Lotmark {

// Raises the chase view near the bay on its object, so that the driver sees the frame on the ground.
class BayView final : public engine::Component {
    DESCRIBED(BayView)

public:
    float reach = 14;      // metres from the bay
    float pitch = 30;      // degrees
    float farther = 1.33f; // times the usual distance

    void OnFrame() override;
    void OnDisabled() override { view.End(); }

private:
    bool IsCarNear() const;
    void Show();

    Cameras::PassingView view;
};

} // namespace Lotmark
