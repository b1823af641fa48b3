#pragma once

#include "engine/scene/SceneObject.h"

#include <unordered_map>

namespace engine {

// A plan to copy one tree of objects any number of times: fields that hold their default are left alone, and
// references inside the tree follow to the copies, and data objects that a component owns are copied with it.
// The tree must outlive the plan.
class TreeCopy {
public:
    explicit TreeCopy(const SceneObject& root);

    // The copy belongs to no scene yet.
    Ref<SceneObject> Make() const;

private:
    struct ComponentPlan {
        const Component* from;
        std::vector<const Field*> changed; // not the default
        std::vector<const Field*> linked;  // those of them that may refer into the tree
    };
    struct ObjectPlan {
        const SceneObject* from;
        int parent;
        std::vector<ComponentPlan> components;
    };
    struct Copies {
        std::vector<Described*> made;                                // objects and components, by place
        std::unordered_map<const Described*, Ref<Described>> ofData; // by source
    };

    void Plan(const SceneObject& object, int parent);
    ComponentPlan Plan(const Component& component);
    Ref<Described> CopyData(Described& source, Copies& copies) const;
    void Relink(const Class& type, void* value, Copies& copies) const;

    std::vector<ObjectPlan> objects;
    std::unordered_map<const Described*, int> places; // of each source among the copies
};

} // namespace engine
