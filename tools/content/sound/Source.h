#pragma once

#include "engine/base/Xml.h"

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace soundmaker {

// A source that can't be made into a sound, with the reason for its writer.
class SourceError : public std::runtime_error {
public:
    explicit SourceError(const std::string& reason) : std::runtime_error(reason) {}
    SourceError(const engine::XmlNode& element, const std::string& reason)
        : std::runtime_error("line " + std::to_string(element.line) + ", " + element.name + ": " + reason),
          namesElement(true) {}

    bool namesElement = false;
};

std::vector<std::string> Words(std::string_view text); // the parts between blanks
double NumberOf(const std::string& text);

// Attributes of a source's element, or the given value where it has none of that name.
double Number(const engine::XmlNode& element, std::string_view name, double otherwise);
std::string Text(const engine::XmlNode& element, std::string_view name, std::string_view otherwise);
bool Flag(const engine::XmlNode& element, std::string_view name);

// Refuses attributes that the element doesn't know, so that no slip of the pen stays without effect.
void CheckAttributes(const engine::XmlNode& element, std::string_view known);

} // namespace soundmaker
