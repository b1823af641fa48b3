/*
 * Spreads the sorted objects over as many grids as they need, each of them one page of the list.
 * The base calls CreateListElements once the list has its width, because the visible area sets the
 * size of a page.
 */
#include "pluginmanager/toolkit/GridListManagerPMGUI.h"

#include "engine/base/Log.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "pluginmanager/toolkit/BoundsObjectPMGUI.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(GridListManagerPMGUI) {
    c.Base<ListManagerPMGUI>().FIELD(elementMargin);
}

std::vector<Handle<SceneObject>> GridListManagerPMGUI::CreateElementsForList() {
    std::vector<Handle<SceneObject>> children = Children();
    // Objects whose names compare equal keep their order as children.
    std::ranges::stable_sort(
        children, [culture = Nembrio::Localization::PlayersCulture()](const auto& a, const auto& b) {
            return culture.Compare(a->Name(), b->Name()) < 0;
        });
    return children;
}

Vector2 GridListManagerPMGUI::GetBounds() {
    Handle<BoundsObjectPMGUI> first = GetBelow<BoundsObjectPMGUI>();
    // Without any bounds the cell is only as large as the margin; if that is zero too, the grid
    // holds nothing.
    return first ? UtilPMGUI::InUnitsOf(Transform(), first->Bounds().size.XY()) : Vector2();
}

std::vector<Handle<ListElementPMGUI>> GridListManagerPMGUI::CreateListElements() {
    std::vector<Handle<ListElementPMGUI>> pages;
    // Must come before the first CreateGrid, which adds the grids as children of the same object.
    // 20 objects in grids of 9 make pages of 9, 9 and 2.
    std::vector<Handle<SceneObject>> objects = CreateElementsForList();
    Vector2 cell = GetBounds();
    for (std::size_t next = 0; next < objects.size();) {
        Handle<GridPMGUI> grid = CreateGrid(GetGridSize(), cell, "grid" + std::to_string(grids.size() + 1));
        if (grid->GridCapacity() == 0) {
            LogWarning("List size too small, set it bigger");
            // With no capacity `next` would never advance, and the loop would not end.
            break;
        }
        for (int i = 0; i < grid->GridCapacity() && next < objects.size(); ++i)
            grid->AddElement(objects[next++]);
        // Added after the page is filled, because a ListElementPMGUI measures its object at that
        // moment.
        pages.push_back(grid->Object().Add<ListElementPMGUI>());
    }
    return pages;
}

Handle<GridPMGUI> GridListManagerPMGUI::CreateGrid(Vector2 size, Vector2 cellSize, std::string name) {
    Handle<SceneObject> object = Object().CreateChild(std::move(name));
    object->Add<RectTransform>()->SetSizeDelta(size);
    Handle<GridPMGUI> grid = object->Add<GridPMGUI>();
    // Set before the sizes, since only these calculate the slots.
    grid->elementMargin = elementMargin;
    grid->SetSize(size);
    grid->SetGridCellSize(cellSize);
    grids.push_back(grid);
    return grid;
}

void GridListManagerPMGUI::ClearList() {
    grids.clear();
    ListManagerPMGUI::ClearList();
}

} // namespace PM
