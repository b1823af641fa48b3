/*
 * Keeps named objects with components under one lasting parent, so that they can be found by name.
 * Adding, finding and removing go through Parent, which makes that parent when it is first needed.
 */
#include "framework/core/spare/NativeProxyUtility.h"

#include "engine/scene/Scene.h"

namespace Nembrio::Native {

using namespace engine;
using engine::SceneObject;

Handle<SceneObject> NativeProxyUtility::Parent() {
    static Handle<SceneObject> parent;
    if (!parent) {
        parent = engine::scenes.Active()->Create("NativeProxyParent");
        parent->KeepForGood();
    }
    return parent;
}

Handle<Component> NativeProxyUtility::Add(const Class& type, const std::string& objectName,
                                          const std::vector<const Class*>& additional,
                                          const Initializer& initializer) {
    Handle<SceneObject> object = Parent()->CreateChild(objectName);
    object->SetActive(false);
    Handle<Component> proxy = object->Add(type);
    for (const Class* further : additional) object->Add(*further);
    // The additional components are already there, so the initializer can set them up together
    // with the proxy.
    initializer(proxy, object->Components());
    object->SetActive(true);
    return proxy;
}

Handle<Component> NativeProxyUtility::Find(const Class& type, const std::string& objectName) {
    for (const Ref<SceneObject>& child : Parent()->Children()) {
        if (child->Name() != objectName) continue;
        // An object with the right name but without this type doesn't end the search; a later one
        // may have both.
        if (Component* proxy = child->Get(type)) return proxy;
    }
    return nullptr;
}

bool NativeProxyUtility::Remove(const Class& type, const std::string& objectName) {
    Handle<Component> proxy = Find(type, objectName);
    if (!proxy) return false;
    // The whole object goes, with the further components that Add put beside the proxy.
    proxy->Object().DestroyNow(); // its name is free at once
    return true;
}

} // namespace Nembrio::Native
