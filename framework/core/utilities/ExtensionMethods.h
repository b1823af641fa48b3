#pragma once

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/logging/LogText.h"

#include <stdexcept>
#include <unordered_set>

// Small operations on lists and object trees.
namespace Nembrio::ExtensionMethods {

namespace internal {

template <class T, class Dependencies>
class Sorter {
public:
    Sorter(const Dependencies& dependencies, bool throwOnCycle)
        : dependencies(dependencies), throwOnCycle(throwOnCycle) {}

    void Visit(const T& item) {
        if (visited.insert(item).second) {
            for (const T& needed : dependencies(item)) Visit(needed);
            sorted.push_back(item);
        } else if (throwOnCycle && std::ranges::find(sorted, item) == sorted.end()) {
            throw std::invalid_argument(
                engine::Format("Cyclic dependency found on item '{0}'", InWords(item)));
        }
    }

    std::vector<T> sorted;

private:
    const Dependencies& dependencies;
    bool throwOnCycle;
    std::unordered_set<T> visited;
};

} // namespace internal

// Puts each item behind those it depends on and keeps the order otherwise. Dependencies that are not among
// the items join them. A cycle is broken, or thrown as std::invalid_argument.
template <class T, class Dependencies>
std::vector<T> TopologicalSort(const std::vector<T>& items, const Dependencies& dependencies,
                               bool throwOnCycle) {
    internal::Sorter<T, Dependencies> sorter(dependencies, throwOnCycle);
    for (const T& item : items) sorter.Visit(item);
    return std::move(sorter.sorted);
}

// The default value for an empty list.
template <class T>
T PickRandom(const std::vector<T>& list, engine::Random& random = engine::Random::Shared()) {
    return list.empty() ? T() : list[random.Range(0, int(list.size()))];
}

template <class T>
void Shuffle(std::vector<T>& list, engine::Random& random = engine::Random::Shared()) {
    for (int count = int(list.size()); count > 1; --count) {
        std::swap(list[random.Range(0, count)], list[count - 1]);
    }
}

// The items whose key no earlier one has.
template <class T, class Key>
std::vector<T> DistinctBy(const std::vector<T>& items, const Key& key) {
    std::unordered_set<std::decay_t<std::invoke_result_t<const Key&, const T&>>> seen;
    std::vector<T> distinct;
    std::ranges::copy_if(items, std::back_inserter(distinct),
                         [&](const T& item) { return seen.insert(std::invoke(key, item)).second; });
    return distinct;
}

// The topmost components of this class in each branch below the object, without the object itself.
template <class T>
std::vector<engine::Handle<T>> GetFirstComponents(const engine::SceneObject& object) {
    std::vector<engine::Handle<T>> found;
    for (const engine::Ref<engine::SceneObject>& child : object.Children()) {
        if (engine::Handle<T> component = child->Get<T>()) {
            found.push_back(component);
        } else {
            std::ranges::copy(GetFirstComponents<T>(*child), std::back_inserter(found));
        }
    }
    return found;
}

} // namespace Nembrio::ExtensionMethods
