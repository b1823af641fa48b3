#pragma once

#include "tools/town/layout/Town.h"

#include <variant>

namespace town {

// An angle about the upright axis that is wanted as a whole rotation.
struct Heading {
    float yaw = 0; // degrees
};

using Referred = std::variant<float, Vector2, Vector3, Heading, std::string, std::vector<std::string>>;

// Whether a text is meant as a reference: "@" and a capital letter.
bool IsReference(std::string_view text);
// What "@Bakery.bay2", "@Bakery:yaw", "@Home>Cross:guids" or "@Map:size" stand for.
Referred Resolve(const Town& town, const std::string& reference, const Origin& asking);

} // namespace town
