#pragma once

#include "game/garage/customizing/PartType.h"

#include <optional>
#include <string>

namespace Lotmark::Customization {

// The ten choices that dress a car, each an index into its list; -1 fits no such part.
struct CarLook {
    int frontBumper = -1, rearBumper = -1, skirts = -1, rims = 0, exhaust = -1, hood = -1, spoiler = -1;
    int bodyColor = 0, rimColor = 0;
    int decal = -1;

    int& operator[](PartType type); // of HOOD to SPOILER

    // As the players of a room tell it each other, in the order of the fields: "2;0;-1;1;0;0;-1;3;0;-1".
    std::string ToString() const;
    static std::optional<CarLook> Parse(std::string_view text); // ignores what follows the tenth field
};

} // namespace Lotmark::Customization
