#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark {

class LotmarkMission;

// Shows how a mission has ended.
class UIEndgameScreen : public Nembrio::UI::StandardWindow {
    DESCRIBED(UIEndgameScreen)

public:
    void SetMissionData(engine::Ref<LotmarkMission> ended);

private:
    engine::Ref<LotmarkMission> mission;
};

} // namespace Lotmark
