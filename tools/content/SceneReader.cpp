/*
 * Walks a scene's XML and notes which model stands where. ReadFile parses a file, ReadObjects goes
 * down through nested objects and multiplies their places, and Use turns a name into a placed
 * model or into a further template, which goes back to ReadFile. AddTo then hands the placed
 * models to a photo. The files read on the way are gathered for the caller.
 */
#include "tools/content/SceneReader.h"

#include "engine/base/Xml.h"
#include "tools/content/Attributes.h"
#include "tools/content/ModelReader.h"
#include "tools/content/ShadeBaker.h"

#include <fstream>
#include <sstream>

namespace content {
namespace {

Matrix4 PlaceOf(const engine::XmlNode& element) {
    Scope scope;
    return Matrix4::Pose(VectorOf(element, scope, "position", {}),
                         Quaternion::Euler(VectorOf(element, scope, "rotation", {})),
                         VectorOf(element, scope, "scale", {1, 1, 1}));
}

} // namespace

SceneReader::SceneReader(const std::string& contentFolder, const std::filesystem::path& folder)
    : content((folder / contentFolder).lexically_normal()) {
    // The sources of models lie beside the pictures' own folder.
    sources = folder;
    while (sources.has_relative_path() && sources.filename() != "Pictures") sources = sources.parent_path();
    // One step above "Pictures": a/Pictures/b leads to a.
    sources = sources.parent_path();
}

void SceneReader::AddTo(Photo& photo) const {
    for (const Placed& one : placed) photo.Add(*one.model, one.place);
}

void SceneReader::ReadFile(const std::filesystem::path& file, const Matrix4& place) {
    std::ifstream stream(file);
    if (!stream) Fail("no file " + file.string());
    std::stringstream text;
    text << stream.rdbuf();
    files.insert(file.string());
    engine::XmlNode document = engine::XmlNode::Read(text.str());
    if (const engine::XmlNode* root = document.Root()) ReadObjects(*root, place);
}

void SceneReader::ReadObjects(const engine::XmlNode& element, const Matrix4& place) {
    for (const engine::XmlNode& child : element.children) {
        if (child.name == "use") {
            if (const std::string* name = child.Attribute("template")) Use(*name, place * PlaceOf(child));
        } else if (child.name == "object") {
            // The parent's place stands on the left, so a child is placed within its parent.
            ReadObjects(child, place * PlaceOf(child));
        }
    }
}

void SceneReader::Use(const std::string& name, const Matrix4& place) {
    std::filesystem::path source = sources / (name + ".xml");
    // A model's source goes before a template of the same name; a name that has neither puts up
    // nothing.
    if (!std::filesystem::exists(source)) {
        std::filesystem::path file = content / (name + ".template.xml");
        if (std::filesystem::exists(file)) ReadFile(file, place);
        return;
    }
    // A new name gives a null entry here, so a model is read and baked once and shared by all its
    // places.
    const Model*& model = modelOf[name];
    if (!model) {
        ModelReader reader;
        models.push_back(reader.Read(source));
        BakeShades(models.back());
        files.insert(reader.Files().begin(), reader.Files().end());
        // The deque leaves its elements where they are when it grows at the end, which keeps these
        // pointers good.
        model = &models.back();
    }
    placed.push_back({model, place});
}

} // namespace content
