/*
 * Supplies a pool with the steps that depend on templates: making a copy, destroying it, and
 * telling the user about each stage through optional callbacks. The constructors check that the
 * template exists and carries the wanted component, and the base class calls the overrides when it
 * needs, hands out or takes back an element. With the default T the element is the object itself;
 * with another T it is a component, and the object is reached through it.
 */
#pragma once

#include "engine/scene/Template.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/pools/BaseObjectPool.h"

#include <functional>

namespace Nembrio {

// A pool of copies of a template, handed out as their component T or as the objects themselves. It never
// shows or hides them; its users do that in the callbacks.
//
//     TemplateObjectPool<Car> cars("Traffic/Car", {.parent = street});
//     Handle<Car> car = cars.Get();
template <class T = engine::SceneObject>
class TemplateObjectPool : public BaseObjectPool<engine::Handle<T>> {
    static constexpr bool isObjectPool = std::same_as<T, engine::SceneObject>;

public:
    using Callback = std::function<void(const engine::Handle<T>&)>;
    struct Settings {
        engine::Handle<engine::SceneObject> parent = {};
        bool applyScale = false; // takes the template's scale below the parent, else its size in the world
        Callback objectCreated = {};
        Callback willDestroyObject = {};
        Callback objectTaken = {};
        Callback objectReturned = {};
    };

    explicit TemplateObjectPool(const std::string& path, Settings settings = {})
        : TemplateObjectPool(engine::resources.Load<engine::Template>(path), std::move(settings)) {
        // The other constructor has already run here and let a null template pass, so that the
        // message can name the path.
        if (!source) {
            Exceptions::Throw(std::invalid_argument("Resource Load Exception. The resource under " + path +
                                                    " can't be found!"));
        }
    }
    explicit TemplateObjectPool(engine::Ref<engine::Template> source, Settings settings = {})
        : source(std::move(source)), settings(std::move(settings)) {
        if constexpr (!isObjectPool) {
            // The parameter of the same name has been moved from by now, so the member is read
            // through this. A null template is accepted here, and CreateElement then gives null.
            if (!this->source || this->source->Root().template Get<T>()) return;
            const std::string& name = engine::ClassOf<T>().Name();
            Exceptions::Throw(std::invalid_argument("TemplateObjectPool<" + name +
                                                    "> requires component of " + name +
                                                    " type attached to template. Validate "));
        }
    }

protected:
    // The parent is set before the scale, because a local scale counts relative to the parent. The
    // created callback comes last and finds the copy in its final place.
    engine::Handle<T> CreateElement() override {
        if (!source) return nullptr;
        engine::Handle<engine::SceneObject> copy = source->Create(engine::Vector3(), engine::Quaternion());
        if (settings.parent) copy->SetParent(settings.parent);
        if (settings.applyScale) copy->Transform().SetLocalScale(source->Root().Transform().LocalScale());
        engine::Handle<T> element;
        if constexpr (isObjectPool) {
            element = copy;
        } else {
            element = copy->template Get<T>();
        }
        // Without a component T on the copy the element is null. The callback is then skipped and
        // the null is returned.
        if (element) Call(settings.objectCreated, element);
        return element;
    }
    void DestroyElement(const engine::Handle<T>& element) override {
        // Called before the destruction, so that the callback can still use the element.
        Call(settings.willDestroyObject, element);
        if constexpr (isObjectPool) {
            element->Destroy();
        } else {
            // The whole copy goes, not just its component T; otherwise the rest of the object
            // would stay in the scene.
            element->Object().Destroy();
        }
    }
    void OnObjectTaken(const engine::Handle<T>& element) override { Call(settings.objectTaken, element); }
    void OnObjectReturned(const engine::Handle<T>& element) override {
        Call(settings.objectReturned, element);
    }

private:
    static void Call(const Callback& callback, const engine::Handle<T>& element) {
        if (callback) callback(element);
    }

    engine::Ref<engine::Template> source;
    Settings settings;
};

} // namespace Nembrio
