#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/missions/finish/SubconditionController.h"

namespace Lotmark {

// Is met after enough clicks, taps or presses of "Submit", which it shows in the counter.
class TapCounter final : public SubconditionController {
    DESCRIBED(TapCounter)

public:
    static constexpr int requiredTaps = 10;

    bool IsConditionMet() override;

    void OnCreated() override;

private:
    void ShowTaps(int taps);

    engine::Ref<Nembrio::SmartProperty<int>> counter;
};

} // namespace Lotmark
