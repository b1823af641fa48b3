#pragma once

#include "engine/scene/Component.h"

// Small helpers for code of the user interface.
namespace Nembrio::UI::UiUtils {

// Does nothing unless both indices lie in the list.
template <class List>
void Swap(List& list, int indexA, int indexB) {
    auto isInside = [&](int index) { return index >= 0 && index < std::ssize(list); };
    if (isInside(indexA) && isInside(indexB)) std::iter_swap(list.begin() + indexA, list.begin() + indexB);
}

template <class T>
engine::Handle<T> GetComponentInParentExcludingSelf(const engine::Component& component) {
    engine::Handle<engine::SceneObject> parent = component.Object().Parent();
    return parent ? parent->GetAbove<T>(true) : nullptr;
}

} // namespace Nembrio::UI::UiUtils
