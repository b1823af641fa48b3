#pragma once

#include "engine/scene/Template.h"
#include "framework/core/pools/BaseObjectPool.h"

#include <functional>

namespace Nembrio {

// A pool of copies of a template, handed out as their component T or as the objects themselves. It never
// shows or hides them; callbacks do.
//
//     TemplateObjectPool<Car> cars("Traffic/Car", {.parent = street});
//     Handle<Car> car = cars.Get();
template <class T = engine::SceneObject>
class TemplateObjectPool : public BaseObjectPool<engine::Handle<T>> {
public:
    using Callback = std::function<void(const engine::Handle<T>&)>;
    struct Settings {
        engine::Handle<engine::SceneObject> parent = {};
        bool applyTemplateScale = false; // else the copies' own scale is 1
        Callback objectCreated = {};
        Callback willDestroyObject = {};
        Callback objectTaken = {};
        Callback objectReturned = {};
    };

    // By resource path.
    explicit TemplateObjectPool(std::string_view path, Settings settings = {});
    explicit TemplateObjectPool(engine::Ref<engine::Template> source, Settings settings = {});

protected:
    engine::Handle<T> CreateElement() override;
    void DestroyElement(const engine::Handle<T>& element) override;
    void OnObjectTaken(const engine::Handle<T>& element) override;
    void OnObjectReturned(const engine::Handle<T>& element) override;

private:
    engine::Ref<engine::Template> source;
    Settings settings;
};

} // namespace Nembrio
