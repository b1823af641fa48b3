#pragma once

#include "engine/base/Xml.h"
#include "tools/content/Photo.h"

#include <deque>
#include <filesystem>
#include <map>
#include <set>

namespace content {

// Finds the models that a scene file and its templates put up, so that a picture of the whole can be drawn.
class SceneReader {
public:
    // Templates lie below the content folder, the sources of models below the folder of the picture's source
    // root.
    SceneReader(const std::string& contentFolder, const std::filesystem::path& folder);

    void Read(const std::filesystem::path& file) { ReadFile(file, {}); }
    void AddTo(Photo& photo) const;
    const std::set<std::string>& Files() const { return files; }

private:
    struct Placed {
        const Model* model;
        Matrix4 place;
    };
    void ReadFile(const std::filesystem::path& file, const Matrix4& place);
    void ReadObjects(const engine::XmlNode& element, const Matrix4& place);
    void Use(const std::string& name, const Matrix4& place);

    std::filesystem::path content;
    std::filesystem::path sources;
    std::deque<Model> models;
    std::map<std::string, const Model*> modelOf;
    std::vector<Placed> placed;
    std::set<std::string> files;
};

} // namespace content
