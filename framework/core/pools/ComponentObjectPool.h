#pragma once

#include "engine/scene/Scene.h"
#include "framework/core/pools/BaseObjectPool.h"

namespace Nembrio {

// A pool of components that all sit on one scene object, the root.
template <class T>
class ComponentObjectPool : public BaseObjectPool<engine::Handle<T>> {
public:
    ComponentObjectPool() { Root(); }

    // Made anew when it went down with its scene.
    engine::Handle<engine::SceneObject> Root() {
        if (!root) {
            root = engine::scenes.Active()->Create("Nembrio.ComponentObjectPool`1[[" +
                                                   engine::ClassOf<T>().StoredName() + "]]Root");
        }
        return root;
    }

protected:
    engine::Handle<T> CreateElement() override { return Root()->template Add<T>(); }
    void DestroyElement(const engine::Handle<T>& element) override { element->Destroy(); }

private:
    engine::Handle<engine::SceneObject> root;
};

} // namespace Nembrio
