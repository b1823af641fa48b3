#pragma once

#include "game/ui/spare/DragElement.h"

namespace Lotmark {

// Drags the picture of a map that has no scroll view, as far as its zoom has made room.
class DragMap final : public DragElement {
    DESCRIBED(DragMap)

public:
    void OnStarted() override;

protected:
    void DragBegan() override;
    engine::Vector2 NewPosition() const override;

private:
    engine::Vector2 initMapPosition;
    engine::Vector2 mapDragSize; // to each side
};

} // namespace Lotmark
