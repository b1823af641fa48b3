#pragma once

#include "engine/base/Handle.h"

#include <cstdint>
#include <vector>

namespace Nembrio::UI {

class IWindow;

// The copies of one window, the origin, which is never shown itself.
class IWindowPool {
public:
    virtual ~IWindowPool() = default;

    virtual std::vector<engine::Handle<IWindow>> InstancesInUse() const = 0; // the last taken one last
    virtual engine::Handle<IWindow> GetInstance() = 0; // registered under a key of its own; none once removed
    virtual void RemovePool() = 0;                     // destroys the origin and all instances
    virtual void ReleaseInstance(engine::Handle<IWindow> instance) = 0;
    virtual void Populate(std::uint32_t size) = 0; // makes idle instances in advance
};

// One pool for each window that has `useWindowPool` set.
class IWindowsPools {
public:
    virtual ~IWindowsPools() = default;

    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;

    virtual engine::Handle<IWindow> GetPooledWindowInstance(engine::Handle<IWindow> originWindow) = 0;
    // An instance goes back to its pool, an origin takes its pool away; other windows are left alone.
    virtual void ReleasePooledWindow(engine::Handle<IWindow> window) = 0;
    // Of an instance or an origin.
    virtual engine::Ref<IWindowPool> GetWindowPool(engine::Handle<IWindow> window) const = 0;
    virtual engine::Ref<IWindowPool> GetOrCreateWindowPool(engine::Handle<IWindow> window) = 0;
};

} // namespace Nembrio::UI
