/*
 * Reads plain values out of XML attributes and turns what is malformed into a std::runtime_error
 * that tells file, line and element. ReadRootOf hands over the tree, an Element wraps one node of
 * it, and the typed getters build on Text and NumberIn, whose faults go through Origin::Fail.
 * Elements keep references into the tree, so it must outlive them.
 */
#include "tools/town/layout/Element.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace town {

using namespace engine;

void Origin::Fail(const std::string& text) const {
    // Gives, for instance, town.xml:12: street HighStreet: it needs "width".
    throw std::runtime_error(file + ":" + std::to_string(line) + ": " + name + ": " + text);
}

XmlNode ReadRootOf(const Path& file) {
    std::optional<std::string> text = ReadText(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    try {
        XmlNode document = XmlNode::Read(*text);
        // Thrown within the try, so that it gets the file's name like a fault of the parser.
        if (!document.Root()) throw XmlError("the file is empty", 1);
        return std::move(*document.Root());
    } catch (const XmlError& error) {
        throw std::runtime_error(file.string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
}

std::vector<std::string> Words(std::string_view text) {
    return SplitAtAny(text, " \t\r\n", EmptyParts::Drop);
}

std::string Written(float number) {
    long thousandths = std::lround(double(number) * 1000), size = std::abs(thousandths);
    // Adding 1000 keeps leading zeros: 2.05 gives 50, then 1050, then 050, and 05 once trailing
    // zeros are gone. A whole number loses all three digits and so its point as well.
    std::string fraction = std::to_string(1000 + size % 1000).substr(1);
    fraction.erase(fraction.find_last_not_of('0') + 1);
    // The sign is written apart, as -0.5 has 0 before its point and would lose it.
    return (thousandths < 0 ? "-" : "") + std::to_string(size / 1000) + (fraction.empty() ? "" : ".") +
           fraction;
}

std::string Written(const Vector2& point) {
    return Written(point.x) + " " + Written(point.y);
}

std::string Written(const Vector3& point) {
    return Written(point.XY()) + " " + Written(point.z);
}

Element::Element(const XmlNode& node, const std::string& file)
    : node(node), origin{file, node.line, node.name} {
    if (Has("name")) origin.name += " " + Text("name");
}

std::string Element::Text(std::string_view name) const {
    if (!Has(name)) origin.Fail("it needs \"" + std::string(name) + "\"");
    return *node.Attribute(name);
}

std::string Element::Text(std::string_view name, std::string_view otherwise) const {
    return Has(name) ? Text(name) : std::string(otherwise);
}

std::vector<float> Element::Numbers(std::string_view name, size_t count) const {
    if (!Has(name)) return std::vector<float>(count);
    std::vector<float> numbers;
    for (const std::string& word : Words(Text(name))) numbers.push_back(NumberIn(word));
    if (numbers.size() != count)
        origin.Fail(std::string(name) + " needs " + std::to_string(count) + " numbers");
    return numbers;
}

Vector2 Element::Pair(std::string_view name) const {
    // Called for its fault alone: Numbers would take a missing attribute for two zeros.
    Text(name);
    std::vector<float> numbers = Numbers(name, 2);
    return {numbers[0], numbers[1]};
}

Color32 Element::Color(std::string_view name) const {
    std::optional<engine::Color> color = engine::Color::FromHex(Text(name));
    if (!color) origin.Fail("\"" + Text(name) + "\" is no colour");
    return color->To32();
}

int Element::Choice(std::string_view name, std::initializer_list<std::string_view> choices) const {
    // The choices must not be empty, since the first of them is the default.
    auto found = std::ranges::find(choices, Text(name, *choices.begin()));
    if (found == choices.end()) origin.Fail(std::string(name) + " is one of " + Join(choices, ", "));
    return int(found - choices.begin());
}

float Element::NumberIn(std::string_view word) const {
    constexpr float largest = 5000; // keeps a slip of the hand from making a world without end
    std::optional<float> number = ParseFloat(word);
    // Written as a negation so that NaN, for which <= is false, is refused too.
    if (!number || !(std::abs(*number) <= largest))
        origin.Fail("\"" + std::string(word) + "\" is no number up to " + Written(largest));
    return *number;
}

void Element::Allow(std::string_view names) const {
    std::vector<std::string> allowed = Words(names);
    for (const XmlAttribute& attribute : node.attributes) {
        if (std::ranges::count(allowed, attribute.name) == 0)
            origin.Fail("it has no \"" + attribute.name + "\"");
    }
}

std::vector<Element> Element::Children() const {
    std::vector<Element> children;
    for (const XmlNode& child : node.children) {
        if (child.IsElement()) children.emplace_back(child, origin.file);
    }
    return children;
}

} // namespace town
