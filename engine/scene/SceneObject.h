#pragma once

#include "engine/base/Check.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Transform.h"

namespace engine {

// A thing in a scene: a name, a place, components and children. Its scene or its parent owns it.
class SceneObject final : public Described {
    DESCRIBED(SceneObject)

public:
    const std::string& Name() const { return name; }
    void SetName(std::string name);
    const std::string& Tag() const { return tag; }
    void SetTag(std::string tag);
    int Layer() const { return layer; }
    void SetLayer(int layer, bool childrenToo = false);
    std::int32_t Id() const { return id; } // unique while the program runs
    std::string Path() const;              // "Town/Gate/Lamp", for logs
    engine::Scene& Scene() const { return *scene; }
    engine::Transform& Transform() const { return *transform; }

    // Active itself, and active together with all above.
    bool IsActiveSelf() const { return isActiveSelf; }
    bool IsActive() const { return isActive; }
    void SetActive(bool active);

    // Hierarchy. A new parent moves the object to that parent's scene; none makes it a root of its scene.
    Handle<SceneObject> Parent() const { return parent; }
    void SetParent(Handle<SceneObject> parent, bool keepWorldPose = true);
    std::span<const Ref<SceneObject>> Children() const { return children; }
    int Index() const; // among its siblings
    void SetIndex(int index);
    bool IsBelow(const SceneObject& other) const; // also true for the object itself
    Handle<SceneObject> CreateChild(std::string name);
    // Grows when an object below comes, goes or is switched, and when a component is added here or below.
    std::uint32_t TreeVersion() const { return treeVersion; }

    // A copy beside this one or under another parent. References inside follow to the copies.
    Handle<SceneObject> Clone(Handle<SceneObject> parent = nullptr) const;

    void Destroy(float afterSeconds = 0); // at the end of the frame, or later in game time
    void DestroyNow();
    void KeepForGood(); // survives every change of scene

    // Components. On an active object the created and enabled hooks run inside the call.
    template <class T>
    Handle<T> Add() {
        static_assert(std::is_same_v<typename T::DescribedSelf, T>,
                      "this component has no DESCRIBED of its own");
        return As<T>(Add(ClassOf<T>()));
    }
    Handle<Component> Add(const Class& componentClass); // none when it is no component or can't be made
    Handle<Component> Add(std::string_view className);
    template <class T>
    Handle<T> GetOrAdd() {
        Handle<T> found = Get<T>();
        return found ? found : Add<T>();
    }
    std::span<const Ref<Component>> Components() const { return components; }

    // Searches by class, base or interface; what is being destroyed is no longer found.
    template <class T>
    Handle<T> Get() const {
        return Handle<T>(dynamic_cast<T*>(Get(ClassOf<T>())));
    }
    template <class T>
    std::vector<Handle<T>> GetAll() const {
        return Typed<T>([this](const Visitor& visitor) { VisitOwn(ClassOf<T>(), visitor); });
    }
    // Depth first, this object included.
    template <class T>
    Handle<T> GetBelow(bool inactiveToo = false) const {
        return Handle<T>(dynamic_cast<T*>(GetBelow(ClassOf<T>(), inactiveToo)));
    }
    template <class T>
    std::vector<Handle<T>> GetAllBelow(bool inactiveToo = false) const {
        return Typed<T>(
            [&](const Visitor& visitor) { VisitBelow(ClassOf<T>(), inactiveToo, *this, visitor); });
    }
    // The nearest one upwards, this object included.
    template <class T>
    Handle<T> GetAbove(bool inactiveToo = false) const {
        return Handle<T>(dynamic_cast<T*>(GetAbove(ClassOf<T>(), inactiveToo)));
    }
    Component* Get(const Class& wanted) const;
    Component* GetBelow(const Class& wanted, bool inactiveToo = false) const;
    Component* GetAbove(const Class& wanted, bool inactiveToo = false) const;

    // By a path like "Door/Handle"; ".." goes up, at last to the roots.
    Handle<SceneObject> Child(std::string_view path) const;
    Handle<SceneObject> FindBelow(std::string_view name) const; // the first of that name, depth first

    // Calls the described method on all its components that have it.
    void Send(std::string_view method, const Value& argument = {});

    // Whether it comes earlier: by scene, then depth first.
    bool IsBefore(const SceneObject& other) const;

    // An object that belongs to no scene: the root of a tree that becomes a Template.
    static Ref<SceneObject> Build(std::string name,
                                  const Class& transformClass = ClassOf<engine::Transform>());

private:
    friend class Component;
    friend class ComponentLife;
    friend class engine::Scene;
    friend class Scenes;
    friend class Template;
    friend class TemplateReader;
    friend class engine::Transform;
    friend class TreeCopy;
    using Visitor = std::function<void(Component&)>;

    static std::int64_t NextPlace(const std::vector<Ref<SceneObject>>& siblings);
    // From here on it belongs there, and wakes if its place is active.
    void Join(engine::Scene* newScene, SceneObject* newParent);
    Ref<SceneObject> Leave();
    std::vector<Ref<SceneObject>>& Siblings() const;
    // Trees that belong to no scene are searched as if it were active.
    bool CountsAsActive() const { return scene ? isActive : isActiveSelf; }
    void SetScene(engine::Scene* newScene);
    void Attach(Ref<Component> component);
    void MarkTreeChanged();

    template <class T, class Walk>
    static std::vector<Handle<T>> Typed(const Walk& walk) {
        std::vector<Handle<T>> found;
        walk([&](Component& component) { found.push_back(Handle<T>(dynamic_cast<T*>(&component))); });
        return found;
    }
    void VisitOwn(const Class& wanted, const Visitor& visitor) const;
    void VisitBelow(const Class& wanted, bool inactiveToo, const SceneObject& searcher,
                    const Visitor& visitor) const;
    Component* FirstBelow(const Class& wanted, bool inactiveToo, const SceneObject& searcher) const;
    // What is being destroyed is found only from within, by its own last hooks.
    bool IsFoundBy(const SceneObject& searcher, bool inactiveToo) const;

    std::string name;
    std::string tag;
    std::int64_t place = 0; // grows from sibling to sibling
    std::int32_t id = 0;
    std::uint32_t treeVersion = 0;
    std::int8_t layer = 0;
    bool isActiveSelf = true;
    bool isActive = false;
    bool isDying = false; // destroyed at the end of the frame
    engine::Scene* scene = nullptr;
    SceneObject* parent = nullptr;
    engine::Transform* transform = nullptr; // also the first of the components
    std::vector<Ref<SceneObject>> children;
    std::vector<Ref<Component>> components;
};

inline engine::Transform& Component::Transform() const {
    return object->Transform();
}
inline engine::Scene& Component::Scene() const {
    return object->Scene();
}
template <class T>
Handle<T> Component::Get() const {
    return object->Get<T>();
}
template <class T>
Handle<T> Component::GetAbove() const {
    return object->GetAbove<T>();
}
template <class T>
Handle<T> Component::GetBelow(bool inactiveToo) const {
    return object->GetBelow<T>(inactiveToo);
}

} // namespace engine
