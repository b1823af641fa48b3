#pragma once

#include "engine/base/Random.h"

#include <vector>

namespace Lotmark {

template <class T>
struct WeightedItem {
    float weight = 0;
    T value = {};
};

// Draws values, each as often as its share of the weights says.
template <class T>
struct WeightedRandom {
    std::vector<WeightedItem<T>> items;

    T RandomValue() const { // T() when nothing has any weight
        float left = 0;
        for (const WeightedItem<T>& item : items) left += item.weight;
        left = engine::Random::Shared().Range(0.f, left);
        if (left <= 0) return T();
        for (const WeightedItem<T>& item : items) {
            if ((left -= item.weight) <= 0) return item.value;
        }
        return items.back().value;
    }
};

// By which a reward is multiplied.
using MultiplierItem = WeightedItem<int>;
using MultiplierCurve = WeightedRandom<int>;

} // namespace Lotmark
