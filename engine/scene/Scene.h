#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// A tree of objects that is loaded and unloaded as one. It owns its root objects.
class Scene final : public Described {
    DESCRIBED(Scene)

public:
    const std::string& Name() const { return name; }
    const std::string& Path() const { return path; }
    // True after the hooks of its objects ran, false from the moment its unloading is asked for.
    bool IsLoaded() const { return isLoaded; }
    std::span<const Ref<SceneObject>> Roots() const { return roots; }

    Handle<SceneObject> Create(std::string name);
    void Adopt(SceneObject& root); // moves a root object of another scene here

private:
    friend class ComponentLife;
    friend class SceneObject;
    friend class Scenes;
    friend class SceneLoader;

    std::string name;
    std::string path;
    int order = 0;       // among the loaded scenes
    bool isLive = false; // its objects take part: they wake, and searches find them
    bool isLoaded = false;
    std::vector<Ref<SceneObject>> roots;
};

enum class LoadMode { Beside, Instead };
// How much of each frame the building of a scene may take: 2 ms, 8 ms, no limit.
enum class LoadPriority { Low, Normal, High };

// All loaded scenes, and the searches over them. Order is always scene, then hierarchy.
class Scenes {
public:
    Handle<Scene> Active() const; // where new root objects go
    void SetActive(Handle<Scene> scene);
    std::vector<Handle<Scene>> Loaded() const;
    Handle<Scene> Find(std::string_view nameOrPath) const; // among the loaded ones

    Handle<Scene> Create(std::string name); // empty
    // By name, path, or index in the list of all scene files. Read off the main thread, built under the
    // priority's budget, then woken as one.
    Answer<Handle<Scene>> Load(std::string_view nameOrPath, LoadMode mode = LoadMode::Instead,
                               LoadPriority priority = LoadPriority::Normal);
    Answer<Handle<Scene>> Load(int index, LoadMode mode = LoadMode::Instead);
    // Takes the scene's objects away at the end of the frame. By name it also gives up one that still loads.
    Answer<> Unload(Handle<Scene> scene);
    Answer<> Unload(std::string_view nameOrPath);
    const std::vector<std::string>& Files() const; // paths of all scene files, in order

    Handle<SceneObject> FindObject(std::string_view name) const;
    std::vector<Handle<SceneObject>> FindTagged(std::string_view tag) const;
    template <class T>
    Handle<T> Find(bool inactiveToo = false) const {
        auto found = FindAll<T>(inactiveToo);
        return found.empty() ? nullptr : found.front();
    }
    template <class T>
    std::vector<Handle<T>> FindAll(bool inactiveToo = false) const {
        std::vector<Handle<T>> found;
        for (Component* component : FindAll(ClassOf<T>(), inactiveToo)) {
            found.push_back(Handle<T>(dynamic_cast<T*>(component)));
        }
        return found;
    }
    std::vector<Component*> FindAll(const Class& wanted, bool inactiveToo = false) const;
    // Visits each active component of a class or interface, the oldest first, without allocating: the way to
    // call hooks that a room defines as an interface.
    template <class T>
    void ForEach(const std::function<void(T&)>& visitor) const {
        VisitActive(ClassOf<T>(), [&visitor](Component& component) { visitor(dynamic_cast<T&>(component)); });
    }

    Event<Handle<Scene>> loaded;
    Event<Handle<Scene>> unloaded;

private:
    friend class Application;
    friend class SceneLoader;
    friend class SceneObject;

    void DisableAll();                        // the program ends
    Ref<Scene> Make(const std::string& path); // takes no part yet
    void Open(Scene& scene, bool becomesActive);
    void End(Scene& scene);
    Scene& Kept(); // where objects live that are kept for good
    void VisitActive(const Class& wanted, const std::function<void(Component&)>& visitor) const;
    template <class Visitor>
    bool Visit(const Visitor& visitor) const; // all living objects in order, until it answers true

    std::vector<Ref<Scene>> all; // those that still load too
    Ref<Scene> kept;
    Handle<Scene> active;
    int lastOrder = 0;
};

extern Scenes& scenes;

// Delivers the text to a described method of the first active object of this name, from the next frame on, in
// the order of the calls. Any thread may call it.
void Send(std::string object, std::string method, std::string text = "");

} // namespace engine
