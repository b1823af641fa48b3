/*
 * Builds the XML for the parts of a town and puts templates, scenes and meshes on disk below the
 * town's folder. The parts start with NewObject, hang children on it with the Add functions, and
 * hand the finished tree to an Output, which takes it over. All three kinds of file pass through
 * WriteIfChanged.
 */
#include "tools/town/writing/Output.h"

#include "tools/content/GltfWriter.h"
#include "tools/content/Picture.h"

namespace town {

using namespace engine;

namespace {

XmlNode& Posed(XmlNode& object, const Pose& pose) {
    object.SetAttribute("position", Written(pose.Position()));
    // Compares the written text instead of the number, so a yaw that comes out as "0" gets no
    // rotation at all.
    if (std::string yaw = Written(pose.Yaw()); yaw != "0") object.SetAttribute("rotation", "0 " + yaw + " 0");
    return object;
}

std::string Document(std::string kind, XmlNode object) {
    XmlNode root(XmlKind::Element, std::move(kind));
    root.children.push_back(std::move(object));
    return root.Write(true);
}

} // namespace

XmlNode& Add(XmlNode& parent, std::string name, std::vector<XmlAttribute> attributes) {
    XmlNode& element = parent.Add(std::move(name));
    element.attributes = std::move(attributes);
    return element;
}

XmlNode& AddObject(XmlNode& parent, std::string name, const Pose& pose) {
    return Posed(Add(parent, "object", {{"name", std::move(name)}}), pose);
}

XmlNode& AddUse(XmlNode& parent, std::string path, std::string name, const Pose& pose) {
    return Posed(Add(parent, "use", {{"template", std::move(path)}, {"name", std::move(name)}}), pose);
}

// The box's centre is raised by half its height so that its bottom is level with the pose: a
// height of 4 gives a centre of 2.
XmlNode& AddTrigger(XmlNode& parent, std::string name, std::string layer, const Pose& pose,
                    const Vector3& size) {
    XmlNode& object = AddObject(parent, std::move(name), pose);
    object.SetAttribute("layer", std::move(layer));
    Add(object, "BoxCollider",
        {{"isTrigger", "true"}, {"centre", Written(Raised({}, size.y / 2))}, {"size", Written(size)}});
    return object;
}

void AddItems(XmlNode& parent, std::string list, const std::vector<std::string>& values) {
    // Without values even the list element is left out, so callers needn't test for that.
    if (values.empty()) return;
    XmlNode& items = Add(parent, std::move(list));
    for (const std::string& value : values) Add(items, "item", {{"value", value}});
}

// The mesh is named by the path of its model without the extension, then the mesh's own name, as
// in "Meshes/Horizon/Cell0" below the town.
void AddMesh(XmlNode& object, const std::string& mesh, bool castsShadows, const std::string& material) {
    Add(object, "MeshHolder", {{"mesh", mesh}});
    AddItems(Add(object, "MeshRenderer", {{"castsShadows", castsShadows ? "true" : "false"}}), "materials",
             {material});
}

XmlNode NewObject(std::string name) {
    XmlNode object(XmlKind::Element, "object");
    object.SetAttribute("name", std::move(name));
    return object;
}

// This only spares work if the same town gives the same bytes on each run, so parts must not write
// anything in an order that varies.
void WriteIfChanged(const Path& file, const std::string& bytes) {
    if (ReadText(file) != bytes) content::WriteFile(file, bytes);
}

void Output::WriteTemplate(const std::string& part, XmlNode object) const {
    // Alone, content is the member with the folder; before :: it is the namespace.
    WriteIfChanged(content / (PathOf(part) + ".template.xml"), Document("template", std::move(object)));
}

void Output::WriteScene(const std::string& part, XmlNode object) const {
    WriteIfChanged(content / (PathOf(part) + ".scene.xml"), Document("scene", std::move(object)));
}

void Output::WriteMeshes(const std::string& part, std::vector<content::ModelMesh> meshes) const {
    // An object must not refer to a mesh that is dropped here, because its name won't be in the
    // model.
    std::erase_if(meshes, [](const content::ModelMesh& mesh) { return mesh.facets.empty(); });
    content::Model model{
        .materials = {{.name = "Main"}}, .meshes = std::move(meshes), .nodes = {{.name = "Meshes"}}};
    WriteIfChanged(content / (PathOf(part) + ".glb"), content::WriteGltf(model));
}

} // namespace town
