#pragma once

#include "engine/base/Xml.h"
#include "tools/content/Picture.h"
#include "tools/content/Scope.h"

#include <map>
#include <set>

namespace content {

// Draws a flat picture from its XML source. What the elements mean stands in sources/README.md.
class PictureReader {
public:
    // Throws std::runtime_error with file and line.
    Picture Read(const std::filesystem::path& file);

    // Every file that was read, for the build's dependencies.
    const std::set<std::string>& Files() const { return files; }

private:
    using Node = engine::XmlNode;

    // The part of the picture that an element fills; its own coordinates run from 0 to 1, y upwards.
    struct Area {
        float x = 0, y = 0, width = 0, height = 0; // in pixels from the lower left
    };

    void ReadChildren(const Node& element, const Scope& scope, const Area& area);
    void ReadElement(const Node& element, const Scope& scope, const Area& area);
    void DrawShape(const Node& element, const Scope& scope, const Area& area);
    void DrawNoise(const Node& element, const Scope& scope, const Area& area);
    void DrawDome(const Node& element, const Scope& scope, const Area& area);
    void DrawModel(const Node& element, const Scope& scope, const Area& area);
    void DrawScene(const Node& element, const Scope& scope, const Area& area);
    void Paste(const Picture& part, const Area& area);
    // Runs over the pixels of an area with their place in its coordinates.
    void ForEachPixel(const Area& area, const auto& draw);

    Picture picture{1, 1};
    std::filesystem::path folder;
    std::set<std::string> files;
};

} // namespace content
