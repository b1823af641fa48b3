#pragma once

namespace Lotmark::Customization {

// The kinds of parts that change a car's looks. The names are the ids of the types in "CustomizeConfig".
enum class PartType {
    HOOD,
    FRONT_BUMPER,
    REAR_BUMPER,
    RIMS,
    SKIRTS,
    DECALS,
    EXHAUST,
    SPOILER,
    TIRES,
    REGISTRATION,
    BRAKES
};

} // namespace Lotmark::Customization
