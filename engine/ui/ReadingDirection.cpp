/*
 * Keeps one direction for the whole program. Changing it marks the layout groups and the meshes
 * below the canvases as out of date; setting the same value again marks nothing.
 */
#include "engine/ui/ReadingDirection.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/Layout.h"

namespace engine {

static bool isFromRight = false;

bool ReadingDirection::IsFromRight() {
    return isFromRight;
}

void ReadingDirection::Set(bool fromRight) {
    if (isFromRight == fromRight) return;
    isFromRight = fromRight;
    scenes.ForEach<LayoutGroup>([](LayoutGroup& group) { LayoutGroup::Mark(group.Object()); });
    scenes.ForEach<Canvas>([](Canvas& canvas) { CanvasUpdate::MarkMeshesBelow(canvas.Object()); });
}

} // namespace engine
