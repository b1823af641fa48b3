#pragma once

#include "game/common/properties/SharedProperties.h"
#include "game/missions/finish/SubconditionController.h"

namespace Lotmark {

// Counts the waiting time down each time it is asked, and shows it in the counter. Whoever starts the wait
// sets the time.
class StayForSeconds final : public SubconditionController {
    DESCRIBED(StayForSeconds)

public:
    std::string waitingTimePropertyName = SharedProperties::waitingTimeKey;

    bool IsConditionMet() override;

    void OnCreated() override;

private:
    void ShowTimeLeft(float seconds);

    engine::Ref<Nembrio::SmartProperty<float>> waitingTime;
    engine::Ref<Nembrio::SmartProperty<std::string>> counterText;
    bool isOver = false; // the counter stands still until the next wait
};

// Counts the time waited up to the waiting time, for a bar or a ring to show. Whoever starts the wait sets
// both.
class StayForSecondsSlider final : public SubconditionController {
    DESCRIBED(StayForSecondsSlider)

public:
    std::string waitingTimePropertyName = SharedProperties::waitingTimeKey;
    std::string waitingTimeElapsedPropertyName = SharedProperties::waitingTimeElapsedKey;

    bool IsConditionMet() override;

    void OnCreated() override;

private:
    engine::Ref<Nembrio::SmartProperty<float>> waitingTime;
    engine::Ref<Nembrio::SmartProperty<float>> waitingTimeElapsed;
};

} // namespace Lotmark
