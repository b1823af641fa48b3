#pragma once

#include "engine/ui/RectTransform.h"

namespace Lotmark {

// Moves an element out of the way while a side panel is out.
class FitToSidePanel final : public engine::Component {
    DESCRIBED(FitToSidePanel)

public:
    engine::Handle<engine::RectTransform> target;
    engine::Vector2 moveOffset = {200, 0};

    void OnCreated() override;

private:
    void SidePanelExtended() { MoveTo(targetInitialPosition + moveOffset); }
    void SidePanelRetracted() { MoveTo(targetInitialPosition); }
    void MoveTo(engine::Vector2 goal);
    engine::Routine MovePanel(engine::Vector2 goal);

    engine::Vector2 targetInitialPosition;
    engine::RunningRoutine movePanelRoutine;
};

} // namespace Lotmark
