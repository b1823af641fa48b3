/*
 * Describes a pool that lends out copies of a single window. The private base keeps the idle
 * copies, while the list here holds those in use, so a copy moves between the two through
 * GetInstance and ReleaseInstance. The pool depends on both its origin and its holder and stops
 * giving out windows when either is gone.
 */
#pragma once

#include "framework/core/pools/BaseObjectPool.h"
#include "framework/ui/windows/IWindowsPools.h"
#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

// Makes copies of its origin and keeps the idle ones, together with the origin, below an inactive holder.
class WindowPool final : public engine::Described,
                         public IWindowPool,
                         private BaseObjectPool<engine::Handle<Window>> {
    DESCRIBED(WindowPool)

public:
    WindowPool(engine::Handle<Window> origin, engine::Handle<engine::SceneObject> holder);

    engine::Handle<Window> Origin() const { return originWindow; }
    // Handles turn null when their object is destroyed, so this is also true without a call to
    // RemovePool.
    bool IsRemoved() const { return !poolParent || !originWindow; }
    bool IsInUse(const engine::Handle<IWindow>& instance) const;

    std::vector<engine::Handle<IWindow>> InstancesInUse() const override;
    engine::Handle<IWindow> GetInstance() override;
    void RemovePool() override;
    void ReleaseInstance(engine::Handle<IWindow> instance) override;
    void Populate(std::uint32_t size) override;

private:
    engine::Handle<Window> CreateElement() override;
    void DestroyElement(const engine::Handle<Window>&) override {} // they go with the holder
    engine::Handle<Window> TakeLiving();
    std::string NextKey();

    engine::Handle<Window> originWindow;
    engine::Handle<engine::SceneObject> poolParent;
    // In the order they were taken; may hold null for destroyed windows.
    std::vector<engine::Handle<IWindow>> instancesInUse;
    // Only counts up, so the pool does not try the same number twice.
    int lastNumber = 0;
};

} // namespace Nembrio::UI
