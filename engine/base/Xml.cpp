#include "engine/base/Xml.h"

#include <pugixml.hpp>

namespace engine {

namespace {

constexpr int deepest = 500; // levels; the tree is walked by recursion

// Tells the line of a place in a text.
class Lines {
public:
    explicit Lines(std::string_view text) {
        for (std::size_t i = 0; i < text.size(); ++i)
            if (text[i] == '\n') ends.push_back(static_cast<std::ptrdiff_t>(i));
    }
    int At(std::ptrdiff_t offset) const {
        return static_cast<int>(std::lower_bound(ends.begin(), ends.end(), offset) - ends.begin()) + 1;
    }

private:
    std::vector<std::ptrdiff_t> ends;
};

void CopyChildren(const pugi::xml_node& from, XmlNode& to, const Lines& lines, int depth);

void CopyElement(const pugi::xml_node& from, XmlNode& to, const Lines& lines, int depth) {
    for (const pugi::xml_attribute& attribute : from.attributes()) {
        if (to.Attribute(attribute.name()))
            throw XmlError("the attribute " + std::string(attribute.name()) + " stands twice", to.line);
        to.attributes.push_back({attribute.name(), attribute.value()});
    }
    CopyChildren(from, to, lines, depth + 1);
}

void CopyChildren(const pugi::xml_node& from, XmlNode& to, const Lines& lines, int depth) {
    if (depth > deepest) throw XmlError("the elements are nested too deep", to.line);
    to.children.reserve(static_cast<std::size_t>(std::distance(from.begin(), from.end())));
    for (const pugi::xml_node& child : from.children()) {
        int line = lines.At(child.offset_debug());
        XmlNode& copy = to.children.emplace_back();
        copy.line = line;
        switch (child.type()) {
        case pugi::node_element:
            copy.kind = XmlKind::Element;
            copy.name = child.name();
            CopyElement(child, copy, lines, depth);
            break;
        case pugi::node_cdata: copy.kind = XmlKind::CData; break;
        case pugi::node_comment: copy.kind = XmlKind::Comment; break;
        default: copy.kind = XmlKind::Text; break;
        }
        if (copy.kind != XmlKind::Element) copy.text = child.value();
    }
}

void CollectText(const XmlNode& node, std::string& all) {
    if (node.kind == XmlKind::Text || node.kind == XmlKind::CData) all += node.text;
    for (const XmlNode& child : node.children) CollectText(child, all);
}

bool IsBlank(std::string_view text) {
    return text.find_first_not_of(" \t\r\n") == std::string_view::npos;
}

void WriteNumbered(char letter, std::string& out) {
    out += "&#" + std::to_string(static_cast<unsigned char>(letter)) + ";";
}

void WriteEscaped(std::string_view text, bool inAttribute, std::string& out) {
    for (char letter : text) {
        if (letter == '&')
            out += "&amp;";
        else if (letter == '<')
            out += "&lt;";
        else if (letter == '>')
            out += "&gt;";
        else if (letter == '"' && inAttribute)
            out += "&quot;";
        else if (static_cast<unsigned char>(letter) >= ' ')
            out += letter;
        else if (!inAttribute && (letter == '\n' || letter == '\t'))
            out += letter;
        else
            WriteNumbered(letter, out);
    }
}

void WriteText(std::string_view text, std::string& out) {
    if (text.empty()) return;
    bool blank = IsBlank(text); // readers drop a blank text unless it starts with a numbered character
    if (blank) WriteNumbered(text[0], out);
    WriteEscaped(blank ? text.substr(1) : text, false, out);
}

void WriteCData(std::string_view text, std::string& out) {
    out += "<![CDATA[";
    for (std::size_t end; (end = text.find("]]>")) != std::string_view::npos; text.remove_prefix(end + 2))
        out.append(text.substr(0, end + 2)).append("]]><![CDATA[");
    out.append(text).append("]]>");
}

// Nodes below a text stay on its line, because blanks between them would become part of it.
void WriteNode(const XmlNode& node, bool indented, int depth, std::string& out);

void WriteChildren(const XmlNode& node, bool indented, int depth, std::string& out) {
    for (const XmlNode& child : node.children) {
        if (indented && !(out.empty() || out.back() == '\n')) out += '\n';
        if (indented) out.append(static_cast<std::size_t>(depth) * 2, ' ');
        WriteNode(child, indented, depth, out);
    }
}

void WriteElement(const XmlNode& node, bool indented, int depth, std::string& out) {
    if (!IsXmlName(node.name)) throw XmlError("\"" + node.name + "\" cannot name an element", node.line);
    out += "<" + node.name;
    for (const XmlAttribute& attribute : node.attributes) {
        if (!IsXmlName(attribute.name))
            throw XmlError("\"" + attribute.name + "\" cannot name an attribute", node.line);
        out += " " + attribute.name + "=\"";
        WriteEscaped(attribute.value, true, out);
        out += '"';
    }
    if (node.children.empty()) {
        out += "/>";
        return;
    }
    out += '>';
    bool hasText = std::any_of(node.children.begin(), node.children.end(), [](const XmlNode& child) {
        return child.kind == XmlKind::Text || child.kind == XmlKind::CData;
    });
    bool ownLines = indented && !hasText;
    WriteChildren(node, ownLines, depth + 1, out);
    if (ownLines) out.append("\n").append(static_cast<std::size_t>(depth) * 2, ' ');
    out += "</" + node.name + ">";
}

void WriteNode(const XmlNode& node, bool indented, int depth, std::string& out) {
    switch (node.kind) {
    case XmlKind::Document: WriteChildren(node, indented, depth, out); break;
    case XmlKind::Element: WriteElement(node, indented, depth, out); break;
    case XmlKind::Text: WriteText(node.text, out); break;
    case XmlKind::CData: WriteCData(node.text, out); break;
    case XmlKind::Comment:
        if (node.text.find("--") != std::string::npos || node.text.ends_with('-'))
            throw XmlError("a comment cannot hold --", node.line);
        out += "<!--" + node.text + "-->";
        break;
    }
}

} // namespace

XmlNode XmlNode::Read(std::string_view text) {
    Lines lines(text);
    pugi::xml_document source;
    pugi::xml_parse_result result = source.load_buffer(
        text.data(), text.size(), pugi::parse_default | pugi::parse_comments | pugi::parse_fragment);
    if (!result) throw XmlError(result.description(), lines.At(result.offset));

    XmlNode document;
    CopyChildren(source, document, lines, 0);
    for (const XmlNode& node : document.children)
        if (node.kind == XmlKind::Text || node.kind == XmlKind::CData)
            throw XmlError("text stands outside of all elements", node.line);
    if (!document.Root()) throw XmlError("there is no element", 1);
    return document;
}

XmlNode::XmlNode(XmlKind kind, std::string nameOrText) : kind(kind) {
    (kind == XmlKind::Element ? name : text) = std::move(nameOrText);
}

const XmlNode* XmlNode::Root() const {
    for (const XmlNode& child : children)
        if (child.IsElement()) return &child;
    return nullptr;
}

XmlNode* XmlNode::Root() {
    return const_cast<XmlNode*>(std::as_const(*this).Root());
}

const XmlNode* XmlNode::Child(std::string_view childName) const {
    for (const XmlNode& child : children)
        if (child.IsElement() && child.name == childName) return &child;
    return nullptr;
}

XmlNode* XmlNode::Child(std::string_view childName) {
    return const_cast<XmlNode*>(std::as_const(*this).Child(childName));
}

const std::string* XmlNode::Attribute(std::string_view attributeName) const {
    for (const XmlAttribute& attribute : attributes)
        if (attribute.name == attributeName) return &attribute.value;
    return nullptr;
}

void XmlNode::SetAttribute(std::string_view attributeName, std::string value) {
    for (XmlAttribute& attribute : attributes) {
        if (attribute.name != attributeName) continue;
        attribute.value = std::move(value);
        return;
    }
    attributes.push_back({std::string(attributeName), std::move(value)});
}

bool XmlNode::RemoveAttribute(std::string_view attributeName) {
    return std::erase_if(attributes,
                         [&](const XmlAttribute& attribute) { return attribute.name == attributeName; }) > 0;
}

XmlNode& XmlNode::Add(std::string elementName) {
    return children.emplace_back(XmlKind::Element, std::move(elementName));
}

XmlNode& XmlNode::Add(std::string elementName, std::string innerText) {
    XmlNode& child = Add(std::move(elementName));
    child.AddText(std::move(innerText));
    return child;
}

void XmlNode::AddText(std::string innerText) {
    if (!innerText.empty()) children.emplace_back(XmlKind::Text, std::move(innerText));
}

std::string XmlNode::InnerText() const {
    std::string all;
    CollectText(*this, all);
    return all;
}

std::string XmlNode::Write(bool indented) const {
    std::string out;
    WriteNode(*this, indented, 0, out);
    if (indented) out += '\n';
    return out;
}

bool IsXmlName(std::string_view name) {
    auto isStart = [](unsigned char letter) {
        return std::isalpha(letter) || letter == '_' || letter == ':' || letter >= 0x80;
    };
    auto isPart = [&](unsigned char letter) {
        return isStart(letter) || std::isdigit(letter) || letter == '-' || letter == '.';
    };
    return !name.empty() && isStart(static_cast<unsigned char>(name[0])) &&
           std::all_of(name.begin(), name.end(), isPart);
}

} // namespace engine
