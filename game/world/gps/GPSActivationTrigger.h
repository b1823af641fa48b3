#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// An area that shows or hides the arrows of the GPS once something is in it. Its layer says what that may be.
class GPSActivationTrigger final : public engine::Component {
    DESCRIBED(GPSActivationTrigger)

public:
    enum class OnEnterAction { activateGPS, deactivateGPS };

    OnEnterAction action = OnEnterAction::activateGPS;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

} // namespace Lotmark
