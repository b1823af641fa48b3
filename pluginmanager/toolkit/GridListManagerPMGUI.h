#pragma once

#include "pluginmanager/toolkit/GridPMGUI.h"
#include "pluginmanager/toolkit/ListManagerPMGUI.h"

namespace PM {

// Fills a SlideListPMGUI with pages, and these with the objects below its own, sorted by their names. The
// first BoundsObjectPMGUI among them says how large all are.
class GridListManagerPMGUI : public ListManagerPMGUI {
    DESCRIBED(GridListManagerPMGUI)

public:
    engine::Vector2 elementMargin; // of each cell

protected:
    std::vector<engine::Handle<ListElementPMGUI>> CreateListElements() override;
    void ClearList() override;

    virtual std::vector<engine::Handle<engine::SceneObject>> CreateElementsForList();
    virtual engine::Vector2 GetBounds();
    virtual engine::Vector2 GetGridSize() { return list->VisibleArea(); }
    engine::Handle<GridPMGUI> CreateGrid(engine::Vector2 size, engine::Vector2 cellSize, std::string name);

    std::vector<engine::Handle<GridPMGUI>> grids;
};

} // namespace PM
