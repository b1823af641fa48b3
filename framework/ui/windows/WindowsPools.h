#pragma once

#include "framework/ui/windows/IWindowsPools.h"

namespace engine {
class SceneObject;
}

namespace Nembrio::UI {

class WindowPool;

// Keeps all pools of windows below one inactive object that survives every change of scene.
class WindowsPools final : public IWindowsPools {
public:
    static constexpr const char* PoolsParentName = "CoreWindowsPools";

    void Initialize() override;
    void Deinitialize() override;

    // Throws when the window has a pool already.
    engine::Ref<IWindowPool> RegisterPooledWindow(engine::Handle<IWindow> originWindow);
    engine::Handle<IWindow> GetPooledWindowInstance(engine::Handle<IWindow> originWindow) override;
    void ReleasePooledWindow(engine::Handle<IWindow> window) override;
    engine::Ref<IWindowPool> GetWindowPool(engine::Handle<IWindow> window) const override;
    engine::Ref<IWindowPool> GetOrCreateWindowPool(engine::Handle<IWindow> window) override;

private:
    engine::Ref<WindowPool> Find(const engine::Handle<IWindow>& window) const;

    engine::Handle<engine::SceneObject> poolsParent;
    std::vector<engine::Ref<WindowPool>> pools;
};

} // namespace Nembrio::UI
