#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio {

struct PatchScope;

// Settings by key, as texts and further trees. A key names one or the other. Where a key is only read, it may
// be a path: "servicesFacade/servicesConfig/dataServiceType". Main thread only, once others know the tree.
class PropertyTree : public engine::Described {
    DESCRIBED(PropertyTree)

public:
    using Property = SmartProperty<std::string>;
    static constexpr char ConfigTreeSeparatorChar = '/';

    PropertyTree() = default;

    engine::OrderedMap<std::string, engine::Ref<Property>>& Properties() { return properties; }
    engine::OrderedMap<std::string, engine::Ref<PropertyTree>>& PropertyTrees() { return propertyTrees; }

    // None when there is no such key.
    engine::Ref<Property> GetProperty(std::string_view key);
    // Adds what is missing, the trees on the path too.
    engine::Ref<Property> GetProperty(std::string_view key, std::string_view defaultValue);
    engine::Ref<PropertyTree> GetPropertyTree(std::string_view key);

    bool ContainsPropertyKey(std::string_view key);
    bool ContainsPropertyTreeKey(std::string_view key);
    bool ContainsKey(std::string_view key) {
        return ContainsPropertyKey(key) || ContainsPropertyTreeKey(key);
    }

    // A key that exists already is a programming error: see Exceptions. The tree then stays as it was.
    engine::Ref<Property> AddProperty(std::string_view key, std::string value);
    bool AddProperty(std::string_view key, engine::Ref<Property> property);
    bool AddPropertyTree(std::string_view key, engine::Ref<PropertyTree> tree);
    engine::Ref<Property> AddOrUpdateProperty(std::string_view key, std::string value);
    bool RemoveProperty(std::string_view key); // true when there was one
    bool RemovePropertyTree(std::string_view key);

    // Merges the other tree into this one: changes all values first and tells of them afterwards. Trees that
    // are new here are taken over, not copied.
    virtual void Update(PropertyTree& other);

    // The tree stands for a list: its keys are "0", "1" and so on.
    bool HasSequentialLayout = false;

    engine::Event<> ObjectChanged; // after each of the changes above

protected:
    virtual void OnObjectChanged() { ObjectChanged.Raise(); }

    // Like a merge, but within the scope this tree becomes equal to the other: it also loses keys.
    void Adopt(PropertyTree& wanted, const PatchScope& scope);

private:
    // What is still to be told once everything is changed.
    struct Changes {
        std::vector<std::pair<engine::Ref<Property>, std::string>> values; // with the previous ones
        std::vector<engine::Ref<PropertyTree>> trees;
        void Tell();
    };

    bool IsFree(std::string_view key, const char* complaint);
    void Merge(PropertyTree& other, Changes& changes);
    void Adopt(PropertyTree& wanted, const PatchScope& scope, Changes& changes);
    void SetQuietly(const std::string& key, const engine::Ref<Property>& source, Changes& changes);

    engine::OrderedMap<std::string, engine::Ref<Property>> properties;
    engine::OrderedMap<std::string, engine::Ref<PropertyTree>> propertyTrees;
};

} // namespace Nembrio
