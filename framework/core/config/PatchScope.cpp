/*
 * Works out what one or more patches touch, as a tree of scopes that NodeUpdate follows. It
 * gathers the keys that the patches name and compares the trees before and after them.
 */
#include "framework/core/config/PatchScope.h"

#include "framework/core/serialization/JsonUtility.h"

namespace Nembrio {

using namespace engine;

PatchScope PatchScope::Of(const std::vector<PropertyTree*>& patches, PropertyTree& before,
                          PropertyTree& after) {
    OrderedMap<std::string, std::vector<PropertyTree*>> named; // with the patches' trees of that key
    for (PropertyTree* patch : patches) {
        for (auto& [key, tree] : patch->PropertyTrees()) named[key].push_back(tree.Get());
        for (auto& [key, property] : patch->Properties()) named.Add(key, {});
    }
    PatchScope scope;
    scope.isWhole = false;
    scope.countBefore = Serialization::JsonUtility::GetItems(before).size();
    scope.countAfter = Serialization::JsonUtility::GetItems(after).size();
    for (auto& [key, trees] : named) {
        Ref<PropertyTree>* from = before.PropertyTrees().Find(key);
        Ref<PropertyTree>* to = after.PropertyTrees().Find(key);
        // Goes deeper only if the key is a tree on both sides. A key that appeared, vanished or is
        // a plain value on either side gets the default scope, which stands for the whole value.
        PatchScope& added = scope.inner.emplace_back(from && to ? Of(trees, **from, **to) : PatchScope());
        added.key = key;
        added.isRemoved = !to && !after.Properties().Contains(key);
    }
    return scope;
}

} // namespace Nembrio
