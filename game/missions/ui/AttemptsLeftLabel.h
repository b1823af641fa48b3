#pragma once

#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Says on its label how many starts the loaded time trial has left today. Any other mission hides it.
class AttemptsLeftLabel final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(AttemptsLeftLabel)

public:
    using UIShowElementWithConditionFullfiled::SetState;

    bool IsConditionFulfilled() override;
    void SetState(bool isTrial) override;
};

} // namespace Lotmark
