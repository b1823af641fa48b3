#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/config/NodeUpdate.h"
#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Config {

// The settings of the whole game. Each key is read once into an object that all its readers share; patches
// change that object in place.
class Config : public PropertyTree {
    DESCRIBED(Config)

public:
    Config();
    explicit Config(PropertyTree& parsed); // takes its content over

    // The object of a key or path. With its defaults when the key is missing or can't be read.
    template <class T>
    engine::Ref<T> GetDeserializedPropertyTree(std::string_view key) {
        return engine::As<T>(GetDeserializedPropertyTree(engine::ClassOf<T>(), key));
    }
    engine::Ref<engine::Described> GetDeserializedPropertyTree(const engine::Class& type,
                                                               std::string_view key);

    // The shared object of one tree.
    template <class T>
    engine::Ref<T> DeserializePropertyTree(const engine::Ref<PropertyTree>& tree) {
        return engine::As<T>(DeserializePropertyTree(tree, engine::ClassOf<T>()));
    }
    engine::Ref<engine::Described> DeserializePropertyTree(const engine::Ref<PropertyTree>& tree,
                                                           const engine::Class& type);

    // The node whose key is the name of its class.
    template <std::derived_from<JsonConfigNode> T>
    engine::Ref<T> GetConfigNode() {
        return GetDeserializedPropertyTree<T>(engine::ClassOf<T>().StoredName());
    }

    // Merges a patch, also into the objects that were read from top-level keys.
    void Update(PropertyTree& patch) override;
    // Goes from one patch to the next in one step: all that either names becomes as it is in the wanted tree.
    void ReplacePatch(PropertyTree& previous, PropertyTree& patch, PropertyTree& wanted);

    // All objects and services know the patch. A window that is open fills itself anew.
    engine::Event<> Patched;

    // Forgets the objects; who asks again gets new ones.
    void ClearWeakReferences();

protected:
    void OnObjectChanged() override;

private:
    // Lives while somebody holds it. Being asked for counts as that until unused assets are freed.
    struct Node {
        engine::Handle<engine::Described> object;
        engine::Ref<engine::Described> kept;
        const engine::Class* declared = nullptr; // as which it was asked for

        engine::Ref<engine::Described> Keep(engine::Described* wanted);
    };

    engine::Ref<engine::Described> GetDefault(const engine::Class& type, std::string_view key);
    void ReleaseNodes();
    void Change(const PatchScope& scope, const std::function<void()>& changeTree);
    Node FindNode(const std::string& key);

    std::unordered_map<engine::Identity, Node> nodes;   // by their tree
    engine::OrderedMap<std::string, Node> defaultNodes; // by the key that is missing
    engine::OrderedMap<std::string, Node> orphans;      // by the key that a patch took away
    NodeUpdate update;
};

} // namespace Nembrio::Config
