#include "framework/ui/effects/TransformEffector.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(TransformEffector) {
    c.Base<Effector>();
}

TransformationsController& TransformEffector::Controller() {
    if (!controller) {
        controller = TransformationsController::Of(Object());
        transformationId = controller->Register(transformationId);
    }
    return *controller;
}

void TransformEffector::ReportPosition(const Vector3& offset) {
    TransformationsController& shared = Controller();
    shared.UpdatePosition(transformationId, offset);
}

void TransformEffector::ReportRotation(const Quaternion& rotation) {
    TransformationsController& shared = Controller();
    shared.UpdateRotation(transformationId, rotation);
}

void TransformEffector::ReportRelativeScale(const Vector3& factor) {
    TransformationsController& shared = Controller();
    shared.UpdateRelativeScale(transformationId, factor);
}

void TransformEffector::Flush() {
    if (controller) controller->ApplyTransform();
}

} // namespace Nembrio::Effects
