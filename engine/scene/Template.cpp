/*
 * Turns XML into an object tree that is built once and then copied for every instance. Read parses
 * the file and asks for the resources it names, Finish lets a TemplateReader build the tree
 * outside any scene, and Create copies it and joins the copy to a scene. FromText goes the same
 * way without a file.
 */
#include "engine/scene/Template.h"

#include "engine/base/Log.h"
#include "engine/scene/TemplateReader.h"
#include "engine/scene/TreeCopy.h"

namespace engine {

DESCRIBE(Template) {
    c.Name("Template").Base<Resource>();
    c.With(ReadFrom{{".template.xml"}, &Template::Read, &Template::Finish});
}

Ref<Resource> Template::Read(const std::filesystem::path& file) {
    Ref<Template> made = Make<Template>();
    made->document = ReadXmlFile(file);
    made->file = file.string();
    TemplateReader::ReadAhead(*made->document);
    return made;
}

void Template::Finish(Resource& resource) {
    auto& made = static_cast<Template&>(resource);
    TemplateReader reader(*made.document, made.file, nullptr);
    // Runs all steps in one go; the reader points into the document, which is therefore let go
    // only at the end.
    while (reader.Step()) {
    }
    Ref<SceneObject> tree = reader.Root();
    if (!tree) LogError(made.file + ": the template is empty");
    // A stand-alone empty object takes the place of a missing tree, so Root and Copy have
    // something to work with.
    made.Prepare(tree ? tree : SceneObject::Build("Empty"));
    made.parameters = reader.Parameters();
    made.body = reader.Body();
    made.document = nullptr;
}

Ref<Template> Template::FromText(std::string_view xml, std::string file) {
    Ref<Template> made = Make<Template>();
    made->file = std::move(file);
    try {
        made->document = std::make_shared<const XmlNode>(XmlNode::Read(xml));
    } catch (const XmlError& error) {
        LogError(made->file + ":" + std::to_string(error.line) + ": " + error.what());
        // After an error an empty document goes on to Finish, so the caller still gets a usable
        // template.
        made->document = std::make_shared<const XmlNode>();
    }
    Finish(*made);
    return made;
}

void Template::Prepare(Ref<SceneObject> tree) {
    root = std::move(tree);
    // The copier is made from the stored root, so root must be set first.
    copy = std::make_shared<TreeCopy>(*root);
}

Ref<SceneObject> Template::Copy() const {
    return copy->Make();
}

Handle<SceneObject> Template::Create(Handle<SceneObject> parent) const {
    Ref<SceneObject> object = Copy();
    object->Join(parent ? &parent->Scene() : scenes.Active().Get(), parent.Get());
    return object;
}

Handle<SceneObject> Template::Create(const Vector3& position, const Quaternion& rotation,
                                     Handle<SceneObject> parent) const {
    Ref<SceneObject> object = Copy();
    // The pose is set before Join, because joining may wake the object and its hooks should see
    // the final place.
    object->Transform().KeepPose(position, rotation, parent ? &parent->Transform() : nullptr);
    object->Join(parent ? &parent->Scene() : scenes.Active().Get(), parent.Get());
    return object;
}

} // namespace engine
