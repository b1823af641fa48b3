/*
 * Keeps the list of scenes and takes each through its life: Make enters it in the list, Open wakes
 * its objects and announces it, End destroys them and takes it out again. Three marks steer this:
 * being in the list, isLive from just before waking until the first pass of End, and isLoaded from
 * after waking until unloading is asked for. Searches by name or tag walk the active trees, while
 * searches by class go through LiveComponents. Loading is handed to SceneLoader, and unloading is
 * marked at once but carried out in posted work.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/ComponentLife.h"
#include "engine/scene/SceneLoader.h"

namespace engine {

// Created with new and never deleted, so no destructor runs at exit and other static objects may
// still use it while they are torn down.
Scenes& scenes = *new Scenes;

Handle<Scene> Scenes::Active() const {
    CheckMainThread();
    return active;
}

void Scenes::SetActive(Handle<Scene> scene) {
    // Live is enough, loaded is not needed: hooks that run while the scene wakes may already make
    // it the active one.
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

Ref<Scene> Scenes::Make(const std::string& path) {
    CheckMainThread();
    Ref<Scene> scene = engine::Make<Scene>();
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path becomes the name;
    // "maps/Town" gives "Town".
    scene->name = path.substr(path.rfind('/') + 1);
    scene->path = path;
    scene->order = ++lastOrder;
    all.push_back(scene);
    return scene;
}

void Scenes::Open(Scene& scene, bool becomesActive) {
    scene.isLive = true;
    // Set before waking, so that hooks that create objects in the active scene find this one. The
    // first scene becomes active even when not asked to.
    if (becomesActive || !active) active = &scene;
    ComponentLife::Wake(scene.roots);
    scene.isLoaded = true;
    loaded.Raise(&scene);
}

void Scenes::End(Scene& scene) {
    bool wasLive = scene.isLive;
    scene.isLoaded = false;
    // The scene counts as live only during the first pass; further passes clear what the hooks of
    // the pass before have added, until no root is left.
    do { // last hooks may put new objects into the scene
        ComponentLife::End(scene.roots);
        std::erase_if(scene.roots, [](const Ref<SceneObject>& root) { return !root; });
        scene.isLive = false;
    } while (!scene.roots.empty());
    // The list may hold the last reference, so this one keeps the scene alive through the event
    // and EndLife.
    Ref<Scene> held(&scene);
    std::erase(all, held);
    if (active.Get() == &scene) active = nullptr;
    for (const Ref<Scene>& other : all) {
        // The first loaded scene in the list takes over; after that active is set and the
        // remaining ones are passed by.
        if (!active && other->isLoaded) active = other;
    }
    // A scene that was never opened goes without this event, just as it had no loaded event.
    if (wasLive) unloaded.Raise(held);
    scene.EndLife();
}

void Scenes::DisableAll() {
    // Works on a copy of the root lists, so hooks that add or remove roots don't disturb the walk.
    std::vector<Ref<SceneObject>> roots;
    for (const Ref<Scene>& scene : all) roots.insert(roots.end(), scene->roots.begin(), scene->roots.end());
    if (kept) roots.insert(roots.end(), kept->roots.begin(), kept->roots.end());
    ComponentLife::Sleep(roots);
}

Handle<Scene> Scenes::Create(std::string name) {
    Ref<Scene> scene = Make(name);
    Open(*scene, false);
    return scene;
}

Scene& Scenes::Kept() {
    if (!kept) {
        // This scene is never entered in the list, so Loaded, Find and the choice of a new active
        // scene pass it by. Its highest order places it behind the others.
        kept = engine::Make<Scene>();
        kept->name = "Kept";
        kept->isLive = kept->isLoaded = true;
        kept->order = std::numeric_limits<int>::max();
    }
    return *kept;
}

template <class Visitor>
bool Scenes::Visit(const Visitor& visitor) const {
    // Depth first; true from the visitor ends the whole search. An inactive or dying object hides
    // everything below it. The lambda gets itself as an argument because it can't name itself.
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
    CheckMainThread();
    std::vector<Component*> found;
    LiveComponents::Of(wanted).Visit([&](Component& component) {
        SceneObject& object = component.Object();
        if (component.isDying || object.isDying || !object.scene->isLive) return;
        if (!inactiveToo && !object.isActive) return;
        found.push_back(&component);
    });
    std::ranges::stable_sort(found, [](const Component* a, const Component* b) {
        // Components of one object compare as equal, so the stable sort leaves them in the order
        // in which they were visited.
        return &a->Object() != &b->Object() && a->Object().IsBefore(b->Object());
    });
    return found;
}

void Scenes::VisitActive(const Class& wanted, const std::function<void(Component&)>& visitor) const {
    LiveComponents::Of(wanted).Visit([&](Component& component) {
        if (component.isActive) visitor(component);
    });
}

void Send(std::string object, std::string method, std::string text) {
    // The texts are moved into the posted work, which looks the object up only when it runs; an
    // object created in between is found too.
    Post([object = std::move(object), method = std::move(method), text = std::move(text)] {
        Handle<SceneObject> target = scenes.FindObject(object);
        if (!target) return LogWarning("there is no object " + object + " to send " + method + " to");
        target->Send(method, Value::Of(text));
    });
}

Answer<Handle<Scene>> Scenes::Load(std::string_view nameOrPath, LoadMode mode, LoadPriority priority) {
    for (const std::string& path : Files()) {
        // Either the full path or its last part will do. The files are sorted, so with "a/Town"
        // and "b/Town" the name "Town" loads "a/Town".
        if (path != nameOrPath && path.substr(path.rfind('/') + 1) != nameOrPath) continue;
        return SceneLoader::Start(path, mode, priority);
    }
    LogError("there is no scene " + std::string(nameOrPath));
    return Answer<Handle<Scene>>::Failed("there is no scene " + std::string(nameOrPath));
}

Answer<Handle<Scene>> Scenes::Load(int index, LoadMode mode) {
    if (index < 0 || index >= int(Files().size())) {
        return Answer<Handle<Scene>>::Failed("there is no scene of number " + std::to_string(index));
    }
    return SceneLoader::Start(Files()[index], mode, LoadPriority::Normal);
}

const std::vector<std::string>& Scenes::Files() const {
    // Searched once, at the first call, and kept; scene numbers are places in this sorted list and
    // stay the same while the program runs.
    static const std::vector<std::string> files = [] {
        constexpr std::string_view ending = ".scene.xml";
        std::vector<std::string> found;
        auto search = [&](const auto& self, const std::string& folder) -> void {
            for (const std::string& name : folders.ListContent(folder)) {
                std::string path = folder.empty() ? name : folder + "/" + name;
                if (name.ends_with(ending)) found.push_back(path.substr(0, path.size() - ending.size()));
                // A name without a dot is taken for a folder and searched in turn; a folder with a
                // dot in its name is not entered.
                if (name.find('.') == name.npos) self(self, path);
            }
        };
        search(search, "");
        std::ranges::sort(found);
        return found;
    }();
    return files;
}

Answer<> Scenes::Unload(Handle<Scene> scene) {
    if (!scene) return Answer<>::Failed("the scene is gone already");
    // From here on Find and Loaded no longer give the scene, though its objects are ended only in
    // the posted work.
    scene->isLoaded = false;
    for (const Ref<SceneObject>& root : scene->roots) ComponentLife::Mark(*root);
    Answer<> answer;
    Post([this, scene, answer] {
        // The scene may have ended in the meantime; the answer is given in either case, so nobody
        // waits forever.
        if (scene) End(*scene);
        answer.Give();
    });
    return answer;
}

Answer<> Scenes::Unload(std::string_view nameOrPath) {
    // The loader is asked first, since a scene it still works on isn't loaded yet and Find would
    // miss it.
    if (SceneLoader::Drop(nameOrPath)) return Answer<>::Given();
    return Unload(Find(nameOrPath));
}

} // namespace engine
