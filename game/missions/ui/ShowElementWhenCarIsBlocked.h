#pragma once

#include "engine/base/Vector3.h"
#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Shows its element for a while when the engine pulls and the car gets no further.
class ShowElementWhenCarIsBlocked final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementWhenCarIsBlocked)

public:
    float timeToFlagCarIsStuck = 1; // seconds
    int framesPerUpdate = 10;
    float buttonShowTime = 3;  // real seconds, at least
    float longestShowTime = 0; // real seconds, while the car has not come free

    void Reset() { startTimeOfImmobility.reset(); }
    void Hide();
    void BackOntoRoad();

    bool IsConditionFulfilled() override;
    void OnCreated() override;

private:
    void Watch();
    void Measure();
    bool MustStay() const;

    std::optional<float> startTimeOfImmobility; // on the level's clock
    engine::Vector3 startPlace;
    double shownSince = 0; // real time
    int framesCount = 0;
};

} // namespace Lotmark
