#pragma once

#include "engine/base/Random.h"

#include <vector>

namespace PM {

// Draws one of those that have a `chance`, of which all together make the whole. None when they make less and
// the draw falls into the rest.
template <class T>
const T* DrawByChance(const std::vector<T>& items, float whole) {
    float drawn = engine::Random::Shared().Range(0.0f, whole);
    float sum = 0;
    for (const T& item : items) {
        sum += item.chance;
        if (drawn <= sum) return &item;
    }
    return nullptr;
}

} // namespace PM
