#pragma once

#include "tools/content/Model.h"
#include "tools/town/layout/Element.h"

namespace town {

using engine::XmlNode;

// Adds an element with attributes. The reference holds until the parent gets its next child.
XmlNode& Add(XmlNode& parent, std::string name, std::vector<engine::XmlAttribute> attributes = {});
XmlNode& AddObject(XmlNode& parent, std::string name, const Pose& pose);
XmlNode& AddUse(XmlNode& parent, std::string path, std::string name, const Pose& pose);
// An object with a box that only notices what enters it, standing on the pose.
XmlNode& AddTrigger(XmlNode& parent, std::string name, std::string layer, const Pose& pose,
                    const Vector3& size);
void AddItems(XmlNode& parent, std::string list, const std::vector<std::string>& values);
void AddMesh(XmlNode& object, const std::string& mesh, bool castsShadows,
             const std::string& material = "Materials/Main");
XmlNode NewObject(std::string name);

// Leaves a file alone that holds the same already, so that nothing is built anew for it.
void WriteIfChanged(const engine::Path& file, const std::string& bytes);

// The folder of a town's parts below the content that the build makes.
class Output {
public:
    Output(engine::Path content, std::string town) : content(std::move(content)), town(std::move(town)) {}

    // By which the game loads a part.
    std::string PathOf(const std::string& part) const { return town + "/" + part; }
    void WriteTemplate(const std::string& part, XmlNode object) const;
    void WriteScene(const std::string& part, XmlNode object) const;
    // Meshes without faces are left out.
    void WriteMeshes(const std::string& part, std::vector<content::ModelMesh> meshes) const;

    const engine::Path content;
    const std::string town;
};

} // namespace town
