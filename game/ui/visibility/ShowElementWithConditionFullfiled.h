#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Switches its object by a condition that a derived class names. The object is active in its template: one
// that never was hears of nothing.
class ShowElementWithConditionFullfiled : public engine::Component {
    DESCRIBED(ShowElementWithConditionFullfiled)

public:
    bool activeStateWithCondition = true; // off: hidden while the condition holds

    virtual bool IsConditionFulfilled() = 0;
    virtual void SetState() { SetState(IsConditionFulfilled()); } // whenever the condition may have changed
    virtual void SetState(bool conditionState);

    void OnEnabled() override { SetState(); }
};

} // namespace Lotmark
