/*
 * Answers its base class from a stored flag that is refreshed when a level has loaded, not read
 * live.
 */
#pragma once

#include "game/ui/visibility/ShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Holds outside of missions.
class ShowElementInOpenWorld final : public ShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementInOpenWorld)

public:
    bool IsConditionFulfilled() override { return isOpenWorld; }

    void OnCreated() override;

private:
    void FollowLevel();

    bool isOpenWorld = true;
};

} // namespace Lotmark
