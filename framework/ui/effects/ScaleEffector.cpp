#include "framework/ui/effects/ScaleEffector.h"

#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(ScaleEffector) {
    c.Base<TransformEffector>();
}

void ScaleEffector::ProcessPlayForward(float t, bool) {
    auto& data = DataAs<ScaleEffectorData>();
    Vector3 scale = LerpUnclamped(data.ReflectedFrom(), data.ReflectedTo(), t);
    if (data.UseRelativeScale())
        ReportRelativeScale(scale);
    else
        Controller().SetAbsoluteScale(scale);
}

} // namespace Nembrio::Effects
