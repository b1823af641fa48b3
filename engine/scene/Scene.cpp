/*
 * Puts new or moved objects among a scene's roots by joining them without a parent.
 */
#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(Scene) {
    c.Name("Scene");
}

Handle<SceneObject> Scene::Create(std::string objectName) {
    Ref<SceneObject> object = SceneObject::Build(std::move(objectName));
    object->Join(this, nullptr);
    return object;
}

void Scene::Adopt(SceneObject& root) {
    Check(!root.parent, "only a root object moves to another scene");
    if (root.scene == this) return;
    // Holds the object between the two lists, since Leave takes it out of its old scene's roots.
    Ref<SceneObject> self = root.Leave();
    root.Join(this, nullptr);
}

} // namespace engine
