/*
 * Turns the attributes of an XML element into texts, numbers, vectors, flags and colours. Each
 * reader fetches the raw text, lets the Scope put in its named values, and then converts it.
 * Readers fail without naming a place. ForEachChild adds the tag and line, so they are best called
 * from within its visits.
 */
#include "tools/content/Attributes.h"

namespace content {

void Fail(const std::string& text) {
    throw std::runtime_error(text);
}

// The fallback is returned as given; the scope isn't applied to it.
std::string TextOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
                   std::string_view none) {
    const std::string* value = element.Attribute(name);
    return value ? scope.Text(*value) : std::string(none);
}

float NumberOf(const engine::XmlNode& element, const Scope& scope, std::string_view name, float none) {
    const std::string* value = element.Attribute(name);
    return value ? static_cast<float>(scope.Number(scope.Text(*value))) : none;
}

std::vector<float> NumbersOf(const engine::XmlNode& element, const Scope& scope, std::string_view name) {
    const std::string* value = element.Attribute(name);
    if (!value) return {};
    std::vector<double> numbers = scope.Numbers(scope.Text(*value));
    return {numbers.begin(), numbers.end()};
}

Vector3 VectorOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
                 const Vector3& none) {
    std::vector<float> v = NumbersOf(element, scope, name);
    if (v.empty()) return none;
    // A single number stands for all three: 2 gives (2, 2, 2).
    if (v.size() == 1) return {v[0], v[0], v[0]};
    if (v.size() != 3) Fail("\"" + std::string(name) + "\" takes three numbers");
    return {v[0], v[1], v[2]};
}

Vector2 PairOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
               const Vector2& none) {
    std::vector<float> v = NumbersOf(element, scope, name);
    if (v.empty()) return none;
    if (v.size() == 1) return {v[0], v[0]};
    if (v.size() != 2) Fail("\"" + std::string(name) + "\" takes two numbers");
    return {v[0], v[1]};
}

bool FlagOf(const engine::XmlNode& element, const Scope& scope, std::string_view name, bool none) {
    // An empty text counts as a missing attribute, so both give the fallback.
    std::string text = TextOf(element, scope, name);
    if (text.empty()) return none;
    if (text != "yes" && text != "no") Fail("\"" + std::string(name) + "\" is yes or no");
    return text == "yes";
}

std::vector<Vector2> OutlineOf(const engine::XmlNode& element, const Scope& scope, std::string_view name) {
    std::vector<float> v = NumbersOf(element, scope, name);
    // An outline has no fallback: a missing attribute gives no numbers and fails here too. At
    // least two points are needed, and 0, 0, 4, 0 gives (0, 0) and (4, 0).
    if (v.size() < 4 || v.size() % 2) Fail("\"" + std::string(name) + "\" takes pairs of numbers");
    std::vector<Vector2> points;
    for (size_t i = 0; i < v.size(); i += 2) points.push_back({v[i], v[i + 1]});
    return points;
}

Color32 ColorNamed(const std::string& text, const Scope& scope) {
    std::string value = scope.Text(text);
    while (scope.Has(value)) value = scope.Text("{" + value + "}");
    std::optional<Color> color = Color::FromHex(value);
    // The message shows the text after names were looked up, which may differ from what the source
    // says.
    if (!color) Fail("unknown colour \"" + value + "\"");
    return color->To32();
}

void ForEachChild(const engine::XmlNode& element, const Scope& scope,
                  const std::function<void(const engine::XmlNode& child)>& visit) {
    for (const engine::XmlNode& child : element.children) {
        if (!child.IsElement()) continue;
        try {
            // The condition is evaluated inside the try, so a faulty "if" is reported with its
            // line as well.
            if (!child.Attribute("if") || scope.Number(*child.Attribute("if")) != 0) visit(child);
        } catch (const PlacedError&) {
            // Errors that already have a place pass unchanged. With nested calls, the innermost
            // element is therefore the one named. These handlers must stay before the general one,
            // which would otherwise wrap such errors again at each level.
            throw;
        } catch (const engine::XmlError&) {
            throw;
        } catch (const std::exception& error) {
            throw engine::XmlError("<" + child.name + ">: " + error.what(), child.line);
        }
    }
}

} // namespace content
