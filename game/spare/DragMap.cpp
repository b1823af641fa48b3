/*
 * Limits a dragged map to a box around its starting position, sized anew from the zoom when each
 * drag begins.
 */
#include "game/spare/DragMap.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DragMap) {
    c.Base<DragElement>();
}

void DragMap::OnStarted() {
    initMapPosition = Rect().AnchoredPosition();
}

void DragMap::DragBegan() {
    DragElement::DragBegan();
    // An extent of 100 at zoom 1.5 allows 50 to each side. At zoom 1 or less the range is 0, so
    // the map stays put.
    if (Handle<MapWindow> window = GetAbove<MapWindow>())
        mapDragSize = window->MapExtent() * std::max(window->ZoomLevel() - 1, 0.0f);
}

Vector2 DragMap::NewPosition() const {
    return Min(initMapPosition + mapDragSize, Max(initMapPosition - mapDragSize, DragElement::NewPosition()));
}

} // namespace Lotmark
