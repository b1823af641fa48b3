#pragma once

#include "engine/ui/Layout.h"

namespace engine {

// Lays out what was marked: first every element says how large it wants to be, from the bottom up, then sizes
// and places are given, from the top down; width before height, because a text's height follows from its
// width.
class LayoutRun {
public:
    // Notes the topmost element whose layout this object takes part in.
    static void Mark(const SceneObject& object);
    static bool IsWaiting();
    static void Run();
    static void LayOut(RectTransform& rect);

private:
    static bool Ask(RectTransform& rect, Axis axis);
    static void Arrange(RectTransform& rect, Axis axis);
};

} // namespace engine
