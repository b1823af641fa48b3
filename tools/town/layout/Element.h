#pragma once

#include "engine/base/Color.h"
#include "engine/base/Files.h"
#include "engine/base/Xml.h"
#include "tools/town/geometry/Pose.h"

namespace town {

// Where something was written, for telling of its faults.
struct Origin {
    std::string file;
    int line = 0;
    std::string name; // "street HighStreet"

    // Throws std::runtime_error with file, line and name.
    [[noreturn]] void Fail(const std::string& text) const;
};

// Throws std::runtime_error with file and line.
engine::XmlNode ReadRootOf(const engine::Path& file);
std::vector<std::string> Words(std::string_view text);
// To the millimetre, without needless digits.
std::string Written(float number);
std::string Written(const Vector2& point);
std::string Written(const Vector3& point);

// Reads the attributes of an XML element. What is missing without a default, or malformed, is a fault.
class Element {
public:
    Element(const engine::XmlNode& node, const std::string& file);

    bool Has(std::string_view name) const { return node.Attribute(name); }
    std::string Text(std::string_view name) const;
    std::string Text(std::string_view name, std::string_view otherwise) const;
    float Number(std::string_view name) const { return NumberIn(Text(name)); }
    float Number(std::string_view name, float otherwise) const {
        return Has(name) ? Number(name) : otherwise;
    }
    // Exactly so many; zeros when the attribute is missing.
    std::vector<float> Numbers(std::string_view name, size_t count) const;
    Vector2 Pair(std::string_view name) const;
    engine::Color32 Color(std::string_view name) const;
    // The number of the word among the choices; the first when the attribute is missing.
    int Choice(std::string_view name, std::initializer_list<std::string_view> choices) const;
    float NumberIn(std::string_view word) const;
    // Any other attribute is a fault.
    void Allow(std::string_view names) const;
    std::vector<Element> Children() const;

    const engine::XmlNode& node;
    Origin origin;
};

} // namespace town
