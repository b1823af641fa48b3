/*
 * Keeps handles to components under integer keys in one static map for each class T, so users of
 * the same T share one set of lists; dead handles can stay in a list, and counting therefore tests
 * each one.
 */
#pragma once

#include "engine/scene/Component.h"
#include "framework/core/logging/Log.h"

namespace TrafficSystem {

// Components of one class in numbered lists, for the whole program.
template <class T>
class ObjectPool {
public:
    using Lists = std::map<int, std::vector<engine::Handle<T>>>;

    static Lists& GetPool() { return pool; }
    static void CreateInstance() { pool.clear(); }

    // Of those that still exist.
    static int ElementCount() {
        int count = 0;
        for (const auto& [index, list] : pool)
            count += int(
                std::ranges::count_if(list, [](const engine::Handle<T>& element) { return bool(element); }));
        return count;
    }
    static void AddElement(int index, const engine::Handle<T>& element) {
        // The brackets create an empty list for a new number, so nobody has to set one up before
        // the first element.
        if (std::ranges::count(pool[index], element) == 0) return pool[index].push_back(element);
        Nembrio::Log::WarningFormat("Element '{0}' already in list", element->Object().Name());
    }
    static void RemoveElement(int index, const engine::Handle<T>& element) {
        // Looks up with find, because brackets would add an empty list for a number that was never
        // used.
        if (auto list = pool.find(index); list != pool.end()) std::erase(list->second, element);
    }

private:
    inline static Lists pool;
};

} // namespace TrafficSystem
