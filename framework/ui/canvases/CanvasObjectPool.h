/*
 * Adapts the general object pool to canvases: it supplies how one is made, put away and destroyed,
 * and Take adds the windows root to what the pool returns.
 */
#pragma once

#include "framework/core/pools/BaseObjectPool.h"
#include "framework/ui/canvases/CanvasUtility.h"

namespace Nembrio::UI {

// Canvases of one configuration. Idle ones are empty and lie behind all others.
class CanvasObjectPool final : public BaseObjectPool<engine::Handle<engine::Canvas>> {
public:
    CanvasObjectPool(CanvasConfiguration configuration, engine::Handle<engine::SceneObject> parent,
                     engine::Handle<engine::Camera> camera, engine::Ref<UIConfigNode> node);

    // The canvas comes with the sorting order -1, and the caller must set another to bring it
    // forward. A parking canvas simply keeps it.
    WindowCanvas Take();

protected:
    engine::Handle<engine::Canvas> CreateElement() override;
    // The whole object goes, and with it the windows root below it.
    void DestroyElement(const engine::Handle<engine::Canvas>& canvas) override { canvas->Object().Destroy(); }
    void OnObjectReturned(const engine::Handle<engine::Canvas>& canvas) override {
        canvas->SetSortingOrder(-1);
    }

private:
    CanvasConfiguration configuration;
    engine::Handle<engine::SceneObject> parent;
    engine::Handle<engine::Camera> camera;
    engine::Ref<UIConfigNode> node;
};

} // namespace Nembrio::UI
