#pragma once

#include "engine/base/Xml.h"
#include "tools/content/Facet.h"
#include "tools/content/Scope.h"

#include <functional>
#include <stdexcept>

// Reading the attributes of a source, with its named values put in.
namespace content {

// An error that already tells its file and line.
class PlacedError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

[[noreturn]] void Fail(const std::string& text);

std::string TextOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
                   std::string_view none = "");
float NumberOf(const engine::XmlNode& element, const Scope& scope, std::string_view name, float none);
std::vector<float> NumbersOf(const engine::XmlNode& element, const Scope& scope, std::string_view name);
Vector3 VectorOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
                 const Vector3& none);
Vector2 PairOf(const engine::XmlNode& element, const Scope& scope, std::string_view name,
               const Vector2& none);
bool FlagOf(const engine::XmlNode& element, const Scope& scope, std::string_view name, bool none = false);
std::vector<Vector2> OutlineOf(const engine::XmlNode& element, const Scope& scope, std::string_view name);
// "#rrggbb" or a name that stands for one.
Color32 ColorNamed(const std::string& text, const Scope& scope);

// Visits the elements inside, but for those whose "if" is 0. What goes wrong there becomes an XmlError with
// the line.
void ForEachChild(const engine::XmlNode& element, const Scope& scope,
                  const std::function<void(const engine::XmlNode& child)>& visit);

} // namespace content
