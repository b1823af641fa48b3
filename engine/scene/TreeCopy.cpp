/*
 * Copies a tree in two stages: the constructor makes a plan, and Make carries it out as often as
 * wanted. Plan numbers each object and then its components, parents before children; Make lists
 * its copies in the same order, so the number of a source leads to its copy. Make first builds all
 * copies and assigns the changed fields, and only then turns the references, because they may
 * point to something built later. The plan fixes which fields are copied, but their values are
 * read from the source during Make.
 */
#include "engine/scene/TreeCopy.h"

#include "engine/scene/Resources.h"

namespace engine {

namespace {

// Whether values of the class may hold references.
bool MayLink(const Class& type) {
    static auto& known = *new std::unordered_map<const Class*, bool>;
    // The entry made up front ends the recursion for a class that contains itself, such as a
    // record with a list of its own kind.
    auto [entry, isNew] = known.emplace(&type, false);
    if (!isNew) return entry->second;
    bool links = type.GetKind() == Kind::Handle || type.GetKind() == Kind::Reference;
    if (!links && type.Element()) links = MayLink(*type.Element());
    if (!links && type.GetKind() == Kind::Record) {
        links = std::ranges::any_of(type.Fields(), [](const Field& field) { return MayLink(*field.type); });
    }
    // Looked up anew, because the recursion may have grown the table and made entry invalid.
    return known[&type] = links;
}

// Whether it is part of whoever refers to it. Resources are shared, objects and components belong to scenes.
bool IsData(const Described* object) {
    // What can't be created can't be copied, so the copy goes on sharing it. Null ends here too.
    if (!object || !object->GetClass().IsCreatable()) return false;
    const Class& type = object->GetClass();
    return !type.DerivesFrom<Resource>() && !type.DerivesFrom<Component>() &&
           !type.DerivesFrom<SceneObject>();
}

} // namespace

TreeCopy::TreeCopy(const SceneObject& root) {
    Plan(root, -1);
}

void TreeCopy::Plan(const SceneObject& object, int parent) {
    int index = int(objects.size());
    // A root with two components takes 0, 1 and 2, and its first child 3. Make has to fill
    // Copies::made in just this order.
    places.emplace(&object, int(places.size()));
    ObjectPlan plan{&object, parent, {}};
    for (const Ref<Component>& component : object.components) {
        if (component && !component->isDying) plan.components.push_back(Plan(*component));
    }
    // Added before the children, so that a parent has the lower index and Make finds it already
    // built.
    objects.push_back(std::move(plan));
    for (const Ref<SceneObject>& child : object.children) {
        if (!child->isDying) Plan(*child, index);
    }
}

TreeCopy::ComponentPlan TreeCopy::Plan(const Component& component) {
    places.emplace(&component, int(places.size()));
    ComponentPlan plan{&component, {}, {}};
    Ref<Described> fresh = component.GetClass().Create();
    const void* data = const_cast<Component&>(component).Data();
    for (const Field& field : component.GetClass().Fields()) {
        if (!field.isStored || field.isReadOnly) continue;
        // Make starts from new instances too, so a field that equals a new one's needs no copying.
        if (EqualValues(*field.type, field.At(data), field.At(fresh->Data()))) continue;
        plan.changed.push_back(&field);
        if (MayLink(*field.type)) plan.linked.push_back(&field);
    }
    return plan;
}

Ref<SceneObject> TreeCopy::Make() const {
    Copies copies;
    copies.made.reserve(places.size());
    std::vector<SceneObject*> made;
    made.reserve(objects.size());
    Ref<SceneObject> root;
    for (const ObjectPlan& plan : objects) {
        // Build makes the transform along with the object, from the class of the first component.
        // The transform must therefore come first: the loop attaches nothing for it and takes
        // components.back() for its copy.
        Ref<SceneObject> object = SceneObject::Build(plan.from->name, plan.components[0].from->GetClass());
        object->tag = plan.from->tag;
        object->layer = plan.from->layer;
        object->isActiveSelf = plan.from->isActiveSelf;
        object->transform->TakePose(*plan.from->transform);
        copies.made.push_back(object.Get());
        for (const ComponentPlan& componentPlan : plan.components) {
            const Component& from = *componentPlan.from;
            if (&from != plan.from->transform) object->Attach(As<Component>(from.GetClass().Create()));
            Component& component = *object->components.back();
            component.isEnabled = from.isEnabled;
            void* to = component.Data();
            const void* source = const_cast<Component&>(from).Data();
            for (const Field* field : componentPlan.changed) {
                // A reference still points to what the source refers to after this; the second
                // pass turns it.
                field->type->Values().Assign(field->At(to), field->At(source));
            }
            copies.made.push_back(&component);
        }
        made.push_back(object.Get());
        if (plan.parent < 0) {
            root = object;
            continue;
        }
        object->Join(nullptr, made[plan.parent]);
    }
    std::size_t next = 0;
    for (const ObjectPlan& plan : objects) {
        // Steps over the object itself, which has a place in made but no fields to turn.
        ++next;
        for (const ComponentPlan& component : plan.components) {
            void* data = copies.made[next++]->Data();
            for (const Field* field : component.linked) Relink(*field->type, field->At(data), copies);
        }
    }
    return root;
}

Ref<Described> TreeCopy::CopyData(Described& source, Copies& copies) const {
    auto [entry, isNew] = copies.ofData.try_emplace(&source);
    // Data that several fields share is copied once for each Make, so the copies share it as well.
    if (!isNew) return entry->second;
    Ref<Described> copy = source.GetClass().Create();
    // Entered before the fields are walked, so that data referring back to itself finds this copy
    // instead of recursing without end. Relink may grow the table, so entry must not be used after
    // it.
    entry->second = copy;
    for (const Field& field : source.GetClass().Fields()) {
        if (!field.isStored || field.isReadOnly) continue;
        void* value = field.At(copy->Data());
        field.type->Values().Assign(value, field.At(source.Data()));
        Relink(*field.type, value, copies);
    }
    return copy;
}

void TreeCopy::Relink(const Class& type, void* value, Copies& copies) const {
    switch (type.GetKind()) {
    case Kind::Handle:
    case Kind::Reference: {
        Described* target = type.Pointer().get(value);
        auto found = places.find(target);
        // Inside the tree the reference moves to the copy. Otherwise a Reference to data gets a
        // copy of that data, and everything else, such as a resource, an object outside the tree
        // or null, stays as assigned.
        if (found != places.end())
            type.Pointer().set(value, copies.made[found->second]);
        else if (type.GetKind() == Kind::Reference && IsData(target))
            type.Pointer().set(value, CopyData(*target, copies).Get());
        break;
    }
    case Kind::List:
    case Kind::Array:
    case Kind::Optional:
        if (!MayLink(type)) break;
        for (std::size_t i = 0; i < type.Container().size(value); ++i) {
            Relink(*type.Element(), type.Container().at(value, i), copies);
        }
        break;
    case Kind::Map:
        if (!MayLink(type)) break;
        // Only the values are turned; the keys stay as they were assigned.
        type.Container().visit(value,
                               [&](const void*, void* item) { Relink(*type.Element(), item, copies); });
        break;
    case Kind::Record:
        for (const Field& field : type.Fields()) Relink(*field.type, field.At(value), copies);
        break;
    default: break;
    }
}

} // namespace engine
