#pragma once

#include "engine/base/Xml.h"
#include "tools/content/ClipReader.h"
#include "tools/content/Model.h"
#include "tools/content/Scope.h"

#include <filesystem>
#include <set>

namespace content {

// Builds a model from its XML source. What the elements mean stands in sources/README.md.
class ModelReader {
public:
    // Throws std::runtime_error with file and line.
    Model Read(const std::filesystem::path& file);

    // Every file that was read, for the build's dependencies.
    const std::set<std::string>& Files() const { return files; }

private:
    // What an element hands down to those inside it.
    struct Brush {
        Matrix4 transform;
        Finish finish;
        int node = 0;
        float bend = 0;
        float roughness = 0;
        std::string light;  // a formula of x, y and z
        float toplight = 0; // how much lighter the top of a crown is than its middle, and darker its foot
    };
    using Node = engine::XmlNode;

    void ReadChildren(const Node& element, Scope& scope, const Brush& brush);
    void ReadElement(const Node& element, Scope& scope, const Brush& brush);
    void ReadShape(const Node& element, Scope& scope, const Brush& brush);
    void Include(const std::string& name, Scope& scope, const Brush& brush);
    void Repeat(const Node& element, Scope& scope, const Brush& brush);
    void Use(const Node& element, Scope& scope, const Brush& brush);
    void ReadObject(const Node& element, Scope& scope, const Brush& brush);
    void ReadLevels(const Node& element, Scope& scope, const Brush& brush);
    void ReadNodeAttributes(const Node& element, const Scope& scope, ModelNode& node);
    void ReadMaterial(const Node& element, const Scope& scope);
    void Emit(Facets facets, const Scope& scope, const Brush& brush);

    Facets MakeShape(const Node& element, Scope& scope, const Brush& brush);
    Brush ReadBrush(const Node& element, const Scope& scope, const Brush& outer);
    Matrix4 ReadPlace(const Node& element, const Scope& scope);

    Model model;
    ClipReader clip;                            // that is being read
    std::vector<std::filesystem::path> folders; // of the files being read, innermost last
    std::set<std::string> files;
    engine::OrderedMap<std::string, Node> definitions;
};

} // namespace content
