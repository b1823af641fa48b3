#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

namespace Nembrio::Native {

// Components that get messages from outside the game by the name of their object (see engine::Send). Each has
// an object of its own, which survives changes of the scene.
class NativeProxyUtility {
public:
    using Components = std::span<const engine::Ref<engine::Component>>;

    // The one under this name, or a new one with further components beside it. The initializer runs before
    // the object becomes active.
    template <class T>
    static engine::Handle<T>
    GetOrAddNativeProxy(const std::string& objectName,
                        const std::vector<const engine::Class*>& additional = {},
                        const std::function<void(engine::Handle<T>, Components)>& initializer = {}) {
        if (engine::Handle<T> known = GetNativeProxy<T>(objectName)) return known;
        return engine::As<T>(Add(engine::ClassOf<T>(), objectName, additional,
                                 [&](engine::Handle<engine::Component> proxy, Components components) {
                                     if (initializer) initializer(engine::As<T>(proxy), components);
                                 }));
    }
    template <class T>
    static engine::Handle<T> GetNativeProxy(const std::string& objectName) {
        return engine::As<T>(Find(engine::ClassOf<T>(), objectName));
    }
    // False when there is none.
    template <class T>
    static bool RemoveNativeProxy(const std::string& objectName) {
        return Remove(engine::ClassOf<T>(), objectName);
    }

private:
    using Initializer = std::function<void(engine::Handle<engine::Component>, Components)>;

    static engine::Handle<engine::SceneObject> Parent();
    static engine::Handle<engine::Component> Add(const engine::Class& type, const std::string& objectName,
                                                 const std::vector<const engine::Class*>& additional,
                                                 const Initializer& initializer);
    static engine::Handle<engine::Component> Find(const engine::Class& type, const std::string& objectName);
    static bool Remove(const engine::Class& type, const std::string& objectName);
};

} // namespace Nembrio::Native
