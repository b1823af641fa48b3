#include "engine/scene/Template.h"

#include "engine/scene/TreeCopy.h"

namespace engine {

DESCRIBE(Template) {
    c.Name("Template").Base<Resource>();
}

// A tree that never wakes and the plan to copy it.
class PreparedTemplate {
public:
    explicit PreparedTemplate(Ref<SceneObject> root) : root(std::move(root)), copy(*this->root) {}

    Ref<SceneObject> root;
    TreeCopy copy;
};

Ref<Template> Template::FromText(std::string_view, std::string) {
    return FromTree(SceneObject::Build("Object"));
}

Ref<Template> Template::FromTree(Ref<SceneObject> root) {
    Ref<Template> made = Make<Template>();
    made->prepared = std::make_shared<PreparedTemplate>(std::move(root));
    return made;
}

Handle<SceneObject> Template::Create(Handle<SceneObject> parent) const {
    Ref<SceneObject> object = prepared->copy.Make();
    object->Join(parent ? parent->Scene() : *scenes.Active(), parent.Get());
    return object;
}

Handle<SceneObject> Template::Create(const Vector3& position, const Quaternion& rotation,
                                     Handle<SceneObject> parent) const {
    Ref<SceneObject> object = prepared->copy.Make();
    object->Transform().KeepPose(position, rotation, parent ? &parent->Transform() : nullptr);
    object->Join(parent ? parent->Scene() : *scenes.Active(), parent.Get());
    return object;
}

SceneObject& Template::Root() const {
    return *prepared->root;
}

} // namespace engine
