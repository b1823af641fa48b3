#pragma once

#include "engine/base/Xml.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"

namespace engine {

class TreeCopy;

// An object tree read from a *.template.xml, a model file or a text, made ready to be copied into scenes
// quickly.
class Template : public Resource {
    DESCRIBED(Template)

public:
    // Errors are logged with file and line; what is sound is kept.
    static Ref<Template> FromText(std::string_view xml, std::string file = "text");

    // An instance in the active scene or below a parent. It wakes inside the call.
    Handle<SceneObject> Create(Handle<SceneObject> parent = nullptr) const;
    Handle<SceneObject> Create(const Vector3& position, const Quaternion& rotation,
                               Handle<SceneObject> parent = nullptr) const;

    // The root as it will be, to ask for its components and fields before use. It lives in no scene.
    SceneObject& Root() const { return *root; }

protected:
    // For rooms that read object trees from files of their own; Resources::AddForm makes such files known.
    void Prepare(Ref<SceneObject> tree);

private:
    friend class TemplateReader;

    static Ref<Resource> Read(const std::filesystem::path& file);
    static void Finish(Resource& resource);
    Ref<SceneObject> Copy() const;

    std::shared_ptr<const XmlNode> document; // until it is finished
    std::string file;
    Ref<SceneObject> root;
    std::shared_ptr<TreeCopy> copy;
    std::vector<XmlNode> parameters; // the attributes that a "use" of it may have, and what they change
    std::string body;                // path of the object that takes the objects inside a "use"
};

// The same XML form, written from a tree of objects. Fields that hold their default are left out.
std::string WriteTemplate(const SceneObject& root);
std::string WriteScene(const Scene& scene);

} // namespace engine
