#pragma once

#include <algorithm>
#include <span>
#include <vector>

namespace engine {

// The enabled components of one class, in the order of enabling. They come and go in their own hooks.
template <class T>
class EnabledList {
public:
    static void Add(T* component) { all.push_back(component); }
    static void Remove(T* component) { std::erase(all, component); }
    static std::span<T* const> All() { return all; }

private:
    inline static std::vector<T*> all;
};

} // namespace engine
