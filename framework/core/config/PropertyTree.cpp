#include "framework/core/config/PropertyTree.h"

#include "framework/core/config/PatchScope.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"

namespace Nembrio {

using namespace engine;

namespace {

constexpr char separator = PropertyTree::ConfigTreeSeparatorChar;

// Goes one tree down a path; none when the key is no path or the tree is missing.
PropertyTree* StepDown(PropertyTree& tree, std::string_view& key) {
    std::size_t end = key.find(separator);
    if (end == key.npos) return nullptr;
    Ref<PropertyTree>* found = tree.PropertyTrees().Find(key.substr(0, end));
    if (!found) return nullptr;
    key.remove_prefix(end + 1);
    return found->Get();
}

// Keys that the model lacks stay in front.
template <class Map>
void SortLike(Map& map, const Map& model) {
    for (const auto& [key, unused] : model) {
        if (!map.Contains(key)) continue;
        auto value = map.At(key);
        map.Erase(key);
        map.Add(key, std::move(value));
    }
}

} // namespace

DESCRIBE(PropertyTree) {
    c.Base<Described>();
}

Ref<PropertyTree::Property> PropertyTree::GetProperty(std::string_view key) {
    for (PropertyTree* tree = this; tree; tree = StepDown(*tree, key)) {
        if (Ref<Property>* found = tree->properties.Find(key)) return *found;
    }
    return nullptr;
}

Ref<PropertyTree::Property> PropertyTree::GetProperty(std::string_view key, std::string_view defaultValue) {
    if (Ref<Property> found = GetProperty(key)) return found;
    std::size_t end = key.find(separator);
    if (end == key.npos) return AddProperty(key, std::string(defaultValue));
    std::string_view head = key.substr(0, end);
    if (!propertyTrees.Contains(head)) AddPropertyTree(head, Make<PropertyTree>());
    Ref<PropertyTree>* tree = propertyTrees.Find(head); // missing when a property has the name
    return tree ? (*tree)->GetProperty(key.substr(end + 1), defaultValue) : nullptr;
}

Ref<PropertyTree> PropertyTree::GetPropertyTree(std::string_view path) {
    std::string_view key = path;
    for (PropertyTree* tree = this; tree; tree = StepDown(*tree, key)) {
        if (Ref<PropertyTree>* found = tree->propertyTrees.Find(key)) return *found;
    }
    if (key.find(separator) != key.npos) {
        Log::WarningFormat("Requested path {0} cannot be resolved in property tree ", path);
    }
    return nullptr;
}

bool PropertyTree::ContainsPropertyKey(std::string_view key) {
    PropertyTree* tree = this;
    while (tree && key.find(separator) != key.npos) tree = StepDown(*tree, key);
    return tree && tree->properties.Contains(key);
}

bool PropertyTree::ContainsPropertyTreeKey(std::string_view key) {
    PropertyTree* tree = this;
    while (tree && key.find(separator) != key.npos) tree = StepDown(*tree, key);
    return tree && tree->propertyTrees.Contains(key);
}

bool PropertyTree::IsFree(std::string_view key, const char* complaint) {
    if (!properties.Contains(key) && !propertyTrees.Contains(key)) return true;
    Exceptions::Throw(std::invalid_argument(Format(complaint, key)));
    return false;
}

Ref<PropertyTree::Property> PropertyTree::AddProperty(std::string_view key, std::string value) {
    auto property = Make<Property>(std::move(value));
    return AddProperty(key, property) ? property : nullptr;
}

bool PropertyTree::AddProperty(std::string_view key, Ref<Property> property) {
    if (!IsFree(key, "A property with the same key '{0}' already exists in the property tree. Consider using "
                     "AddOrUpdateProperty method if you want different behaviour.")) {
        return false;
    }
    properties.Add(std::string(key), std::move(property));
    OnObjectChanged();
    return true;
}

bool PropertyTree::AddPropertyTree(std::string_view key, Ref<PropertyTree> tree) {
    if (!IsFree(key, "A property tree with the same key '{0}' already exists in the property tree.")) {
        return false;
    }
    propertyTrees.Add(std::string(key), std::move(tree));
    OnObjectChanged();
    return true;
}

Ref<PropertyTree::Property> PropertyTree::AddOrUpdateProperty(std::string_view key, std::string value) {
    Ref<Property> property = GetProperty(key);
    if (!property) return AddProperty(key, std::move(value));
    property->SetValue(std::move(value));
    OnObjectChanged();
    return property;
}

bool PropertyTree::RemoveProperty(std::string_view key) {
    if (!properties.Erase(key)) return false;
    OnObjectChanged();
    return true;
}

bool PropertyTree::RemovePropertyTree(std::string_view key) {
    if (!propertyTrees.Erase(key)) return false;
    OnObjectChanged();
    return true;
}

void PropertyTree::Update(PropertyTree& other) {
    Changes changes;
    Merge(other, changes);
    changes.Tell();
}

void PropertyTree::Merge(PropertyTree& other, Changes& changes) {
    for (auto& [key, tree] : other.propertyTrees) {
        if (Ref<PropertyTree>* own = propertyTrees.Find(key)) {
            (*own)->Merge(*tree, changes);
        } else {
            properties.Erase(key);
            propertyTrees.Add(key, tree);
        }
    }
    for (auto& [key, property] : other.properties) {
        if (!propertyTrees.Contains(key)) {
            SetQuietly(key, property, changes);
        } else if (property->Value() == "null") {
            propertyTrees.Erase(key);
            properties.Add(key, property);
        } else {
            Log::Warning("The change from PropertyTree to Property is not supported for values other than "
                         "'null'!");
        }
    }
    changes.trees.emplace_back(this);
}

void PropertyTree::Adopt(PropertyTree& wanted, const PatchScope& scope) {
    Changes changes;
    Adopt(wanted, scope, changes);
    changes.Tell();
}

void PropertyTree::Adopt(PropertyTree& wanted, const PatchScope& scope, Changes& changes) {
    for (const PatchScope& inner : scope.inner) {
        const std::string& key = inner.key;
        if (!inner.isWhole) {
            propertyTrees.At(key)->Adopt(*wanted.propertyTrees.At(key), inner, changes);
            continue;
        }
        propertyTrees.Erase(key);
        if (Ref<Property>* property = wanted.properties.Find(key)) {
            SetQuietly(key, *property, changes);
            continue;
        }
        properties.Erase(key);
        if (Ref<PropertyTree>* tree = wanted.propertyTrees.Find(key)) propertyTrees.Add(key, *tree);
    }
    SortLike(properties, wanted.properties);
    SortLike(propertyTrees, wanted.propertyTrees);
    HasSequentialLayout = wanted.HasSequentialLayout;
    changes.trees.emplace_back(this);
}

void PropertyTree::SetQuietly(const std::string& key, const Ref<Property>& source, Changes& changes) {
    Ref<Property>* own = properties.Find(key);
    if (!own) {
        properties.Add(key, source);
        return;
    }
    std::string previous = (*own)->Value();
    if ((*own)->Update(source->Value())) changes.values.emplace_back(*own, std::move(previous));
}

void PropertyTree::Changes::Tell() {
    for (auto& [property, previous] : values) property->SendUpdateEvent(previous);
    for (const Ref<PropertyTree>& tree : trees) tree->OnObjectChanged();
}

} // namespace Nembrio
