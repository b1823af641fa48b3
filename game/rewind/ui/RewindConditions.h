#pragma once

#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark {

// Holds unless the player is choosing a moment.
class UIShowElementWhenIsNotRewinding final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(UIShowElementWhenIsNotRewinding)

public:
    bool IsConditionFulfilled() override;
};

// Holds in a level that may be rewound, but not from its loading until its game starts.
class UIShowElementWhenRewindEnabled final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(UIShowElementWhenRewindEnabled)

public:
    bool IsConditionFulfilled() override;
    void OnCreated() override;
};

// Holds while the loaded mission may be tried once more.
class ShowElementIfHaveMoreAttempts : public UIShowElementWithConditionFullfiled {
    DESCRIBED(ShowElementIfHaveMoreAttempts)

public:
    bool showInMainLevel = false; // the answers where attempts are not counted
    bool showInMultiplayerMissions = false;

    bool IsConditionFulfilled() override;
    void UpdateState() { SetState(); }
    void OnCreated() override;

protected:
    virtual bool ShowsWithAttemptsLeft() const { return true; }
};

// Holds once it may not.
class ShowElementIfHaveNoAttemptsLeft final : public ShowElementIfHaveMoreAttempts {
    DESCRIBED(ShowElementIfHaveNoAttemptsLeft)

    bool ShowsWithAttemptsLeft() const override { return false; }
};

} // namespace Lotmark
