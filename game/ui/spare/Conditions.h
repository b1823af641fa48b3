#pragma once

#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Holds while the first lessons are unfinished.
class ShowElementIfInTutorial final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementIfInTutorial)

public:
    bool IsConditionFulfilled() override;
};

// Holds while this build is newer than the published one. To hide then, clear `activeStateWithCondition`.
class HideElementIfInReview final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(HideElementIfInReview)

public:
    bool IsConditionFulfilled() override;
};

// Never holds on the platforms that the game is built for.
class ShowOnApplePlatformOnly final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowOnApplePlatformOnly)

public:
    bool IsConditionFulfilled() override { return false; }
};

} // namespace Lotmark
