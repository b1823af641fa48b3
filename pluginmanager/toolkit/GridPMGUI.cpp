/*
 * Keeps objects in numbered slots and derives their positions from the grid's size, the cell size
 * and the margin. Either setter counts columns and rows anew and moves what is already there; a
 * changed margin takes effect only then.
 */
#include "pluginmanager/toolkit/GridPMGUI.h"

#include "pluginmanager/toolkit/BoundsObjectPMGUI.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(GridPMGUI) {
    c.Base<Component>().FIELD(elementMargin).FIELD(depthElementOffset);
}

void GridPMGUI::SetSize(Vector2 newSize) {
    size = newSize;
    CalculateGridSlots();
}

void GridPMGUI::SetGridCellSize(Vector2 newSize) {
    cellSize = newSize;
    CalculateGridSlots();
}

void GridPMGUI::CalculateGridSlots() {
    Vector2 cell = cellSize + elementMargin;
    // Only whole cells count: a width of 110 with cells of 18 and a margin of 2 gives 5 columns.
    // Objects beyond a shrunken capacity stay in the list but are not moved.
    columns = cell.x > 0 ? int(size.x / cell.x) : 0;
    rows = cell.y > 0 ? int(size.y / cell.y) : 0;
    for (int i = 0; i < std::min(int(boundElements.size()), GridCapacity()); ++i) Place(i);
}

void GridPMGUI::AddElement(Handle<SceneObject> object) {
    if (int(boundElements.size()) >= GridCapacity()) return;
    boundElements.push_back(object);
    object->SetParent(&Object(), false);
    Place(int(boundElements.size()) - 1);
}

// What is seen of it lies in the middle of its cell; the cells share what room is left.
void GridPMGUI::Place(int elementId) {
    const Handle<SceneObject>& object = boundElements[std::size_t(elementId)];
    // An empty handle keeps its slot, so the others do not move up.
    if (!object) return;
    IntVector2 cell = GetGridCoordinates(elementId);
    // In a grid of 110 by 60 with 5 columns and 3 rows, element 0 goes to (-44, 20) and element 7
    // to the centre.
    Vector2 place = {size.x * ((float(cell.x) + 0.5f) / float(columns) - 0.5f),
                     size.y * (0.5f - (float(cell.y) + 0.5f) / float(rows))};
    if (Handle<BoundsObjectPMGUI> bounds = object->Get<BoundsObjectPMGUI>())
        place += UtilPMGUI::InUnitsOf(Transform(), bounds->TransformOffset().XY());
    object->Transform().SetLocalPosition({place.x, place.y, depthElementOffset});
}

} // namespace PM
