#pragma once

#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"

namespace engine {

class PreparedTemplate;

// An object tree read from a *.template.xml, a model file or a text, made ready to be copied into scenes
// quickly.
class Template final : public Resource {
    DESCRIBED(Template)

public:
    // Errors are logged with file and line; what is sound is kept.
    static Ref<Template> FromText(std::string_view xml, std::string file = "text");

    Handle<SceneObject> Create(Handle<SceneObject> parent = nullptr) const;
    Handle<SceneObject> Create(const Vector3& position, const Quaternion& rotation,
                               Handle<SceneObject> parent = nullptr) const;

    // The root as it will be, to ask for its components and fields before use. It lives in no loaded scene.
    SceneObject& Root() const;

    // Rooms that read object trees from files of their own build the tree and hand it over.
    static Ref<Template> FromTree(Ref<SceneObject> root);

private:
    friend class SceneLoader;
    std::shared_ptr<PreparedTemplate> prepared;
};

// The same XML form, written from a tree of objects. Fields that hold their default are left out.
std::string WriteTemplate(const SceneObject& root);
std::string WriteScene(const Scene& scene);

} // namespace engine
