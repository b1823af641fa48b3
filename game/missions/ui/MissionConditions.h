#pragma once

#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Base of the conditions that may change with each level.
class ShowElementByLevel : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementByLevel)

public:
    void UpdateState() { SetState(); }
    void OnCreated() override;
};

// Holds while one of the scenes that it names is loaded.
class ShowElementIfMissionActive final : public ShowElementByLevel {
    DESCRIBED(ShowElementIfMissionActive)

public:
    std::string mission; // counts only while the list is empty
    std::vector<std::string> missions;

    bool IsConditionFulfilled() override;
};

// Holds in a mission that the player has to himself. Without any level its element is hidden.
class ShowElementIfSingleplayerMission final : public ShowElementByLevel {
    DESCRIBED(ShowElementIfSingleplayerMission)

public:
    bool showInMainLevel = false; // it holds in the open world too

    bool IsConditionFulfilled() override;
};

// Holds when the mission that is loaded may be started again.
class UIShowElementIfCanRetryMission final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(UIShowElementIfCanRetryMission)

public:
    bool IsConditionFulfilled() override;
};

} // namespace Lotmark
