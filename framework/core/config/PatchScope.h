#pragma once

#include <string>
#include <vector>

namespace Nembrio {

class PropertyTree;

// How far patches reach into a tree: the keys that they name, down to where a value or a whole tree changes.
struct PatchScope {
    // For the step from one tree to the other, which differ only in what the patches name.
    static PatchScope Of(const std::vector<PropertyTree*>& patches, PropertyTree& before,
                         PropertyTree& after);

    std::string key;
    bool isWhole = true;                         // all below the key may change; otherwise only `inner`
    bool isRemoved = false;                      // the key is gone afterwards
    std::size_t countBefore = 0, countAfter = 0; // of the entries, where the tree stands for a list
    std::vector<PatchScope> inner;
};

} // namespace Nembrio
