/*
 * Keeps a tree of settings and the objects read from it, and refills the objects still in use when
 * the tree is patched. Objects are remembered by the identity of their tree, defaults and orphans
 * by key. A node knows its object weakly and may also keep it alive; ReleaseNodes drops the second
 * hold. Change finds the objects first, then changes the tree, and then writes fresh values into
 * them, so their holders need not ask again.
 */
#include "framework/core/config/Config.h"

#include "engine/scene/Resources.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/JsonDeserializer.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Config {

using namespace engine;

namespace {

// None when it fails.
Ref<Described> Read(const Class& type, const Ref<PropertyTree>& tree) {
    try {
        Serialization::JsonDeserializer reader;
        reader.passesOverNone = true;
        return reader.Deserialize(type, *tree);
    } catch (const std::exception& error) {
        Log::ErrorFormat("Json deserialization exception.\n{0}", error.what());
        return nullptr;
    }
}

} // namespace

DESCRIBE(Config) {
    c.Base<PropertyTree>();
}

Config::Config() {
    resources.FreeingUnused.Add(this, &Config::ReleaseNodes);
}

Config::Config(PropertyTree& parsed) : Config() {
    Properties().Swap(parsed.Properties());
    PropertyTrees().Swap(parsed.PropertyTrees());
    HasSequentialLayout = parsed.HasSequentialLayout;
}

Ref<Described> Config::GetDeserializedPropertyTree(const Class& type, std::string_view key) {
    Ref<PropertyTree> tree = GetPropertyTree(key);
    Ref<Described> node = tree ? DeserializePropertyTree(tree, type) : nullptr;
    return node ? node : GetDefault(type, key);
}

Ref<Described> Config::DeserializePropertyTree(const Ref<PropertyTree>& tree, const Class& type) {
    Node& node = nodes[tree.Identity()];
    if (Described* live = node.object.Get()) {
        // An object of another class is reported and, if reading works, replaced in the cache by
        // one of the wanted class.
        if (live->GetClass().DerivesFrom(type)) return node.Keep(live);
        Log::ErrorFormat(
            "Requested property tree as type '{0}' is incompatible with instance cache (type '{1}'). "
            "This error might be caused because an incorrect type or property tree key was selected "
            "for getting a deserialized property tree from Config.",
            type.Name(), live->GetClass().Name());
    }
    Ref<Described> read = Read(type, tree);
    if (read) nodes[tree.Identity()] = {read, read, &type};
    return read;
}

Ref<Described> Config::GetDefault(const Class& type, std::string_view key) {
    Node& node = defaultNodes[key];
    if (node.object && node.object->GetClass().DerivesFrom(type)) return node.Keep(node.object.Get());
    Log::InfoFormat("Could not find property tree data under {0}. Defaulting values!", key);
    // An abstract class has no default. The temporary reference to the new object lives until the
    // end of this statement, long enough for Keep to take its own.
    return type.IsAbstract() ? nullptr : node.Keep(Serialization::CreateInstance(type).Get());
}

Ref<Described> Config::Node::Keep(Described* wanted) {
    if (kept.Get() != wanted) {
        object = wanted;
        kept = Ref<Described>(wanted);
    }
    return kept;
}

void Config::ReleaseNodes() {
    for (auto& [tree, node] : nodes) node.kept = nullptr;
    for (auto& [key, node] : defaultNodes) node.kept = nullptr;
    // Objects still held elsewhere stay known, so that a patch can reach them; entries whose
    // object has died go.
    std::erase_if(nodes, [](const auto& entry) { return !entry.second.object; });
}

void Config::ClearWeakReferences() {
    nodes.clear();
    orphans.Clear();
    ReleaseNodes();
}

void Config::Update(PropertyTree& patch) {
    Change(PatchScope::Of({&patch}, *this, patch), [&] { PropertyTree::Update(patch); });
}

void Config::ReplacePatch(PropertyTree& previous, PropertyTree& patch, PropertyTree& wanted) {
    // Covers both patches, so that keys set by the old one alone are refreshed too.
    PatchScope scope = PatchScope::Of({&previous, &patch}, *this, wanted);
    Change(scope, [&] { Adopt(wanted, scope); });
}

void Config::Change(const PatchScope& scope, const std::function<void()>& changeTree) {
    ReleaseNodes(); // what nobody holds is read anew
    std::vector<std::pair<const PatchScope*, Node>> held;
    for (const PatchScope& top : scope.inner) {
        // Found before the change, as the key may lead to another tree afterwards. The copies do
        // not keep the objects alive, hence the check in the second loop.
        if (Node node = FindNode(top.key); node.object) held.emplace_back(&top, node);
    }
    changeTree();

    for (auto& [top, node] : held) {
        if (!node.object) continue;
        // A key that has vanished sends its node to the orphans, where FindNode finds it if the
        // key is patched in later.
        Ref<PropertyTree>* tree = PropertyTrees().Find(top->key);
        (tree ? nodes[tree->Identity()] : orphans[top->key]) = node;
        Ref<Described> fresh = tree ? Read(*node.declared, *tree) : node.declared->Create();
        if (fresh) update.Update(*node.object, *fresh, *top);
        // The live object cannot change its class, so it is forgotten here and the next request
        // reads one of the new class.
        if (tree && fresh && &fresh->GetClass() != &node.object->GetClass()) nodes.erase(tree->Identity());
    }
    // Comes after the loop, so that listeners find the held objects refilled.
    update.Tell();
    Patched.Raise();
}

Config::Node Config::FindNode(const std::string& key) {
    if (Ref<PropertyTree>* tree = PropertyTrees().Find(key)) {
        auto found = nodes.find(tree->Identity());
        return found == nodes.end() ? Node() : found->second;
    }
    Node* orphan = orphans.Find(key);
    return orphan ? *orphan : Node();
}

void Config::OnObjectChanged() {
    PropertyTree::OnObjectChanged();
    auto root = nodes.find(Identity());
    if (root == nodes.end()) return;
    // Held, so that the first watcher cannot end the object before the second call.
    Ref<Described> object(root->second.object.Get());
    if (auto watcher = As<IContainerUpdateWatcher>(object)) watcher->OwnerContainerUpdated();
    if (auto watcher = As<IPropertyTreeUpdateWatcher>(object)) watcher->OwnerPropertyTreeUpdated();
}

} // namespace Nembrio::Config
