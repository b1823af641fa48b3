#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"

namespace Nembrio::Effects::Internal {

// What one effector does, as templates store it. The parameters of every kind stand at fixed places of five
// lists; the kinds in EffectorKinds.h give these places their names.
struct EffectorData {
    virtual ~EffectorData() = default;

    // The class of the effector that does this; `Effector` itself for none.
    virtual const engine::Class& InstanceType() const;
    void InitializeWithData(const EffectorData& source) { *this = source; }

    std::string instanceTypeClass = "EffectorData"; // full name of the kind
    bool overrideAnimationCurve = false;
    float spanStart = 0; // the part of a behaviour's progress in which it moves
    float spanEnd = 1;
    engine::Curve animationCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
    std::vector<float> floatValues;
    std::vector<int> intValues;
    std::vector<engine::Vector3> vectorValues;
    std::vector<std::string> stringValues;
    std::vector<engine::Handle<engine::SceneObject>> objectValues;
};

} // namespace Nembrio::Effects::Internal
