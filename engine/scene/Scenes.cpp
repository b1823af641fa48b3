#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/ComponentLife.h"
#include "engine/scene/Scene.h"

namespace engine {

Scenes& scenes = *new Scenes;

Handle<Scene> Scenes::Active() const {
    return active;
}

void Scenes::SetActive(Handle<Scene> scene) {
    Check(scene && scene->isLive, "only a loaded scene can be the active one");
    active = scene;
}

std::vector<Handle<Scene>> Scenes::Loaded() const {
    std::vector<Handle<Scene>> found;
    for (const Ref<Scene>& scene : all) {
        if (scene->isLoaded) found.push_back(scene);
    }
    return found;
}

Handle<Scene> Scenes::Find(std::string_view nameOrPath) const {
    for (const Ref<Scene>& scene : all) {
        if (scene->isLoaded && (scene->name == nameOrPath || scene->path == nameOrPath)) return scene;
    }
    return nullptr;
}

Ref<Scene> Scenes::Add(std::string name, bool isLive) {
    Ref<Scene> scene = Make<Scene>();
    scene->name = std::move(name);
    scene->isLive = scene->isLoaded = isLive;
    scene->order = ++lastOrder;
    all.push_back(scene);
    return scene;
}

Handle<Scene> Scenes::Create(std::string name) {
    Ref<Scene> scene = Add(std::move(name), true);
    if (!active) active = scene;
    return scene;
}

Scene& Scenes::Kept() {
    if (!kept) {
        kept = Make<Scene>();
        kept->name = "Kept";
        kept->isLive = kept->isLoaded = true;
        kept->order = std::numeric_limits<int>::max();
    }
    return *kept;
}

template <class Visitor>
bool Scenes::Visit(const Visitor& visitor) const {
    auto visitTree = [&](auto& self, SceneObject& object) -> bool {
        if (object.isDying || !object.isActive) return false;
        if (visitor(object)) return true;
        for (const Ref<SceneObject>& child : object.children) {
            if (self(self, *child)) return true;
        }
        return false;
    };
    auto visitScene = [&](const Scene& scene) {
        return scene.isLive && std::ranges::any_of(scene.roots, [&](const Ref<SceneObject>& root) {
                   return visitTree(visitTree, *root);
               });
    };
    for (const Ref<Scene>& scene : all) {
        if (visitScene(*scene)) return true;
    }
    return kept && visitScene(*kept);
}

Handle<SceneObject> Scenes::FindObject(std::string_view name) const {
    Handle<SceneObject> found;
    Visit([&](SceneObject& object) {
        if (object.name != name) return false;
        found = &object;
        return true;
    });
    return found;
}

std::vector<Handle<SceneObject>> Scenes::FindTagged(std::string_view tag) const {
    std::vector<Handle<SceneObject>> found;
    Visit([&](SceneObject& object) {
        if (object.tag == tag) found.push_back(&object);
        return false;
    });
    return found;
}

std::vector<Component*> Scenes::FindAll(const Class& wanted, bool inactiveToo) const {
    std::vector<Component*> found;
    LiveComponents::Of(wanted).Visit([&](Component& component) {
        SceneObject& object = component.Object();
        if (component.isDying || object.isDying || (!inactiveToo && !object.isActive)) return;
        found.push_back(&component);
    });
    std::ranges::stable_sort(found, [](const Component* a, const Component* b) {
        return &a->Object() != &b->Object() && a->Object().IsBefore(b->Object());
    });
    return found;
}

void Send(std::string object, std::string method, std::string text) {
    Post([object = std::move(object), method = std::move(method), text = std::move(text)] {
        Handle<SceneObject> target = scenes.FindObject(object);
        if (!target) return LogWarning("there is no object " + object + " to send " + method + " to");
        target->Send(method, Value::Of(text));
    });
}

Answer<Handle<Scene>> Scenes::Load(std::string_view nameOrPath, LoadMode, LoadPriority) {
    return Answer<Handle<Scene>>::Failed("there is no scene " + std::string(nameOrPath));
}

Answer<Handle<Scene>> Scenes::Load(int index, LoadMode mode) {
    if (index < 0 || index >= int(Files().size())) {
        return Answer<Handle<Scene>>::Failed("there is no scene of number " + std::to_string(index));
    }
    return Load(Files()[index], mode);
}

const std::vector<std::string>& Scenes::Files() const {
    static std::vector<std::string> files;
    return files;
}

Answer<> Scenes::Unload(Handle<Scene> scene) {
    if (!scene) return Answer<>::Failed("the scene is gone already");
    Ref<Scene> held(scene.Get());
    held->isLoaded = false;
    for (const Ref<SceneObject>& root : std::vector(held->roots)) {
        if (root) root->DestroyNow();
    }
    std::erase(all, held);
    if (active == scene) active = all.empty() ? nullptr : Handle<Scene>(all.front());
    unloaded.Raise(held);
    return Answer<>::Given();
}

} // namespace engine
