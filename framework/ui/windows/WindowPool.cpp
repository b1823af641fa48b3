/*
 * Lends out copies of one origin window and takes them back. GetInstance takes an idle or new
 * copy, makes sure its key is free, lists it as in use and registers it with the UI service;
 * ReleaseInstance undoes this and makes it idle again. The origin only serves as the model for the
 * copies and is not lent out itself.
 */
#include "framework/ui/windows/WindowPool.h"

#include "framework/core/Core.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

bool IsTaken(const std::string& key) {
    return Core::UI() && Core::UI()->GetWindow(key);
}

} // namespace

DESCRIBE(WindowPool) {}

WindowPool::WindowPool(Handle<Window> origin, Handle<SceneObject> holder)
    : originWindow(origin), poolParent(holder) {
    origin->Object().SetParent(holder, false);
}

bool WindowPool::IsInUse(const Handle<IWindow>& instance) const {
    return std::ranges::count(instancesInUse, instance) > 0;
}

std::vector<Handle<IWindow>> WindowPool::InstancesInUse() const {
    std::vector<Handle<IWindow>> living = instancesInUse;
    // A window destroyed while in use leaves a null handle behind. It is dropped from the result,
    // while the member list keeps it until the next GetInstance.
    std::erase(living, nullptr);
    return living;
}

std::string WindowPool::NextKey() {
    std::string key;
    // With the origin key Shop and lastNumber at 2, this tries Shop3, then Shop4 if Shop3 is
    // registered.
    do key = originWindow->Key() + std::to_string(++lastNumber);
    while (IsTaken(key));
    return key;
}

Handle<Window> WindowPool::CreateElement() {
    Handle<Window> instance = originWindow->Object().Clone(poolParent)->Get<Window>();
    instance->SetKeyInternal(NextKey());
    // Without this mark a copy with useWindowPool set would count as an origin, and its Show would
    // ask for yet another copy.
    instance->MarkAsInstance();
    return instance;
}

void WindowPool::Populate(std::uint32_t size) {
    if (!IsRemoved()) BaseObjectPool::Populate(size);
}

// An instance that was unloaded in this frame is idle until its object goes, but searches no longer find it.
Handle<Window> WindowPool::TakeLiving() {
    while (true) {
        Handle<Window> instance = Get();
        if (std::ranges::count(poolParent->GetAllBelow<Window>(true), instance) > 0) return instance;
        instance->Object().DestroyNow();
        Release(instance);
    }
}

Handle<IWindow> WindowPool::GetInstance() {
    if (IsRemoved()) return nullptr;
    Handle<Window> instance = TakeLiving();
    // An idle copy is not registered, so another window may have taken its key since it was last
    // used.
    if (IsTaken(instance->Key())) instance->SetKeyInternal(NextKey());
    std::erase(instancesInUse, nullptr);
    // Listed before it is registered, so that WindowsPools can already find the pool of this
    // window during the registration.
    instancesInUse.push_back(instance);
    Core::UI()->RegisterWindow(instance);
    instance->Rect().SetLocalScale(originWindow->Rect().LocalScale());
    instance->Rect().SetOffsets({}, {});
    return instance;
}

// It becomes idle last, so that the handlers of its removal cannot take it again.
void WindowPool::ReleaseInstance(Handle<IWindow> instance) {
    Handle<Window> window = As<Window>(instance);
    if (!window) throw std::invalid_argument("WindowPool works only with Window class type.");
    // This also stops a second release of the same window, such as one made by a handler while the
    // first is still running.
    if (std::erase(instancesInUse, instance) == 0) return;
    window->SetSourceScene("");
    if (Handle<Hierarchy> hierarchy = window->ParentHierarchy()) hierarchy->RemoveWindow(window->Key());
    if (window && poolParent) window->Object().SetParent(poolParent, false);
    Release(window);
}

void WindowPool::RemovePool() {
    // Clearing the origin first marks the pool as removed, so handlers that run during the
    // releases below get null instead of a new copy.
    originWindow = nullptr;
    std::vector<Handle<IWindow>> instances = InstancesInUse();
    std::ranges::reverse(instances);
    for (const Handle<IWindow>& instance : instances) {
        // Releasing one copy may destroy another, so each handle is checked again.
        if (instance) ReleaseInstance(instance);
    }
    if (poolParent) std::exchange(poolParent, nullptr)->Destroy();
}

} // namespace Nembrio::UI
