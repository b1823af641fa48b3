#pragma once

#include "framework/ui/effects/Effector.h"
#include "framework/ui/effects/TransformationsController.h"

namespace Nembrio::Effects {

// Base of effectors that move, turn or scale. They leave the writing to the controller of their object.
class TransformEffector : public Effector {
    DESCRIBED(TransformEffector)

public:
    void Flush() override;

protected:
    Internal::TransformationsController& Controller();
    void ReportPosition(const engine::Vector3& offset);
    void ReportRotation(const engine::Quaternion& rotation);
    void ReportRelativeScale(const engine::Vector3& factor);

private:
    engine::Handle<Internal::TransformationsController> controller;
    int transformationId = 0;
};

} // namespace Nembrio::Effects
