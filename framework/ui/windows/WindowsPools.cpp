/*
 * Keeps the window pools and finds the one a window belongs to, as its origin or as a copy in use.
 * Pools are made on demand, each with its own holder below one shared object. Initialize has to
 * run before that, since registering an origin throws without the shared object.
 */
#include "framework/ui/windows/WindowsPools.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/ui/windows/WindowPool.h"

namespace Nembrio::UI {

using namespace engine;

void WindowsPools::Initialize() {
    poolsParent = Core::Scene()->Create(PoolsParentName);
    poolsParent->KeepForGood();
    poolsParent->SetActive(false);
}

void WindowsPools::Deinitialize() {
    // Takes the holders along, and with them the origins and idle copies that lie below.
    if (poolsParent) std::exchange(poolsParent, nullptr)->Destroy();
    pools.clear();
}

Ref<WindowPool> WindowsPools::Find(const Handle<IWindow>& window) const {
    if (!window) return nullptr;
    auto found = std::ranges::find_if(pools, [&](const Ref<WindowPool>& pool) {
        // An idle copy matches neither test, so releasing it again finds no pool and does nothing.
        return pool->Origin() == window || pool->IsInUse(window);
    });
    return found != pools.end() ? *found : nullptr;
}

Ref<IWindowPool> WindowsPools::RegisterPooledWindow(Handle<IWindow> originWindow) {
    Handle<Window> origin = As<Window>(originWindow);
    if (!origin) throw std::invalid_argument("WindowPool works only with Window class type.");
    if (Find(originWindow)) {
        throw std::invalid_argument(
            "WindowPool with the same origin window is already registered. Type of origin window: " +
            origin->GetClass().Name() + ", key of origin window: " + origin->Key() + ".");
    }
    if (!poolsParent)
        throw std::invalid_argument(
            "Could not create window pool for origin window with key: " + origin->Key() + ".");
    // A removed pool stays listed while copies of it are in use, so that these can still be found
    // and released. It is swept out only here, when another pool is registered.
    std::erase_if(pools, [](const Ref<WindowPool>& pool) {
        return pool->IsRemoved() && pool->InstancesInUse().empty();
    });
    return pools.emplace_back(
        Make<WindowPool>(origin, poolsParent->CreateChild(origin->Object().Name() + " Pool")));
}

Handle<IWindow> WindowsPools::GetPooledWindowInstance(Handle<IWindow> originWindow) {
    return GetOrCreateWindowPool(originWindow)->GetInstance();
}

void WindowsPools::ReleasePooledWindow(Handle<IWindow> window) {
    Ref<WindowPool> pool = Find(window);
    if (!pool) return;
    // Handing in the origin ends the whole pool and releases its copies; handing in a copy gives
    // back just that one.
    if (pool->Origin() == window)
        pool->RemovePool();
    else
        pool->ReleaseInstance(window);
}

Ref<IWindowPool> WindowsPools::GetWindowPool(Handle<IWindow> window) const {
    return Find(window);
}

Ref<IWindowPool> WindowsPools::GetOrCreateWindowPool(Handle<IWindow> window) {
    Ref<IWindowPool> pool = Find(window);
    // A window that no pool knows becomes the origin of a new one. Null, or a window that is no
    // Window, ends in the exception of RegisterPooledWindow.
    return pool ? pool : RegisterPooledWindow(window);
}

} // namespace Nembrio::UI
