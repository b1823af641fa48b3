#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What a node of an XML text is. A document holds the top-level nodes, of which there may be several.
enum class XmlKind { Document, Element, Text, CData, Comment };

// Broken XML text, or a tree that XML cannot write.
class XmlError : public std::runtime_error {
public:
    XmlError(const std::string& text, int line) : std::runtime_error(text), line(line) {}

    int line; // from 1; 0 when there is no source text
};

struct XmlAttribute {
    std::string name;
    std::string value;
};

// One node of an XML text with all below it, a plain value. Text of blanks alone makes no node.
class XmlNode {
public:
    // The document of a text; throws XmlError with the line.
    static XmlNode Read(std::string_view text);

    XmlNode() = default; // an empty document
    XmlNode(XmlKind kind, std::string nameOrText);

    bool IsElement() const { return kind == XmlKind::Element; }
    // The first element at the top of a document, or none.
    const XmlNode* Root() const;
    XmlNode* Root();

    // The first child element of that name, or none.
    const XmlNode* Child(std::string_view childName) const;
    XmlNode* Child(std::string_view childName);
    // The value of an attribute, or none.
    const std::string* Attribute(std::string_view attributeName) const;
    void SetAttribute(std::string_view attributeName, std::string value);
    bool RemoveAttribute(std::string_view attributeName);

    // Adds a child element; the reference holds until the next child is added or removed.
    XmlNode& Add(std::string elementName);
    // Adds a child element that holds only a text.
    XmlNode& Add(std::string elementName, std::string innerText);
    void AddText(std::string innerText);

    // All text and CDATA below, joined, without comments.
    std::string InnerText() const;
    // The node itself as XML without a declaration; throws XmlError for a name that XML does not allow.
    // Indented puts each element that holds no text on lines of its own.
    std::string Write(bool indented = false) const;

    XmlKind kind = XmlKind::Document;
    std::string name; // of an element
    std::string text; // of text, CDATA or a comment
    int line = 0;     // where it starts in the source text, from 1
    std::vector<XmlAttribute> attributes;
    std::vector<XmlNode> children;
};

// True for a name that an element or attribute may have.
bool IsXmlName(std::string_view name);

} // namespace engine
