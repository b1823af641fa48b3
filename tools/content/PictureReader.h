#pragma once

#include "engine/base/Xml.h"
#include "tools/content/Distances.h"
#include "tools/content/Picture.h"
#include "tools/content/Scope.h"

#include <map>
#include <set>

namespace content {

// Draws a flat picture from its XML source. What the elements mean stands in sources/README.md.
class PictureReader {
public:
    // A size in pixels replaces that of the source. Throws std::runtime_error with file and line.
    Picture Read(const std::filesystem::path& file, int width = 0, int height = 0);

    // Every file that was read, for the build's dependencies.
    const std::set<std::string>& Files() const { return files; }

private:
    using Node = engine::XmlNode;

    // The part of the picture that an element fills; its own coordinates run from 0 to 1, y upwards. Those of
    // a group begin in its middle and have no end.
    struct Area {
        Vector2 origin, right, up; // the place of 0, and the ways to 1, in pixels from the lower left
        bool isGroup = false;

        float Width() const { return right.Length(); }
        float Height() const { return up.Length(); }
        Vector2 PlaceOf(const Vector2& pixel) const {
            Vector2 from = pixel - origin;
            return {Dot(from, right) / right.LengthSquared(), Dot(from, up) / up.LengthSquared()};
        }
    };
    struct Bounds {
        int left, bottom, right, top;
    };

    void ReadChildren(const Node& element, const Scope& scope, const Area& area);
    void ReadElement(const Node& element, const Scope& scope, const Area& area);
    Node ReadRoot(const std::filesystem::path& file);
    void Use(const Node& element, const Scope& scope, const Area& area);
    void DrawLayer(const Node& element, const Scope& scope, const Area& area);
    void DrawShape(const Node& element, const Scope& scope, const Area& area);
    // Draws what is nearer than 0, with all that shapes have in common: colours, soft or uneven edges, a
    // ring.
    void DrawMeasured(const Node& element, const Scope& scope, const Area& area,
                      const std::function<float(const Vector2&)>& measure);
    void DrawPixels(const Node& element, const Scope& scope, const Area& area);
    void DrawText(const Node& element, const Scope& scope, const Area& area);
    void DrawNoise(const Node& element, const Scope& scope, const Area& area);
    void DrawDome(const Node& element, const Scope& scope, const Area& area);
    void DrawModel(const Node& element, const Scope& scope, const Area& area);
    void DrawScene(const Node& element, const Scope& scope, const Area& area);
    void Paste(const Picture& part, const Area& area);
    // Runs over the pixels of an area with their place in its coordinates.
    void ForEachPixel(const Area& area, const auto& draw);
    // Runs over the pixels that a shape covers, with their place and how much of them it covers. distanceTo
    // is negative inside; blocks that lie farther from the edge than "reach" are not measured pixel by pixel.
    void ForEachCovered(const Area& area, const Bounds& block, float reach, const auto& distanceTo,
                        const auto& coverAt, const auto& draw);
    Bounds BoundsOf(const Area& area) const;

    Picture picture{1, 1};
    engine::OrderedMap<std::string, Node> definitions;
    std::filesystem::path folder;
    std::set<std::string> files;
};

} // namespace content
