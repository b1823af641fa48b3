#pragma once

#include "engine/base/IntVector2.h"
#include "engine/scene/SceneObject.h"

namespace PM {

// Divides a rectangle around its object into equal cells, and puts objects into them, row by row from the
// upper left.
class GridPMGUI : public engine::Component {
    DESCRIBED(GridPMGUI)

public:
    engine::Vector2 elementMargin;    // is added to each cell
    float depthElementOffset = -0.1f; // of what lies in them

    engine::Vector2 Size() const { return size; }
    engine::Vector2 GridCellSize() const { return cellSize; } // of what lies in a cell
    void SetSize(engine::Vector2 newSize);
    void SetGridCellSize(engine::Vector2 newSize);

    int GridCapacity() const { return columns * rows; }
    const std::vector<engine::Handle<engine::SceneObject>>& Elements() const { return boundElements; }
    void AddElement(engine::Handle<engine::SceneObject> object); // nothing when it is full
    engine::IntVector2 GetGridCoordinates(int elementId) const { // column and row
        return {elementId % columns, elementId / columns};
    }

private:
    void CalculateGridSlots();
    void Place(int elementId);

    engine::Vector2 size;
    engine::Vector2 cellSize;
    int columns = 0;
    int rows = 0;
    std::vector<engine::Handle<engine::SceneObject>> boundElements;
};

} // namespace PM
