#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Something that must hold before a finish condition does. They are asked in order, up to the first that is
// not met.
class SubconditionController : public engine::Component {
    DESCRIBED(SubconditionController)

public:
    virtual bool IsConditionMet() = 0;
    virtual void HandleConditionMet() {}
    virtual void HandleConditionFailed() {}
};

} // namespace Lotmark
