/*
 * Gives a part button its text key and switches its object on or off.
 */
#include "game/garage/customizing/windows/CompatibilePart.h"

#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"

#include <array>

namespace Lotmark::Customization {

DESCRIBE(CompatibilePart) {
    c.Base<engine::Component>().FIELD(type).FIELD(icon);
}

std::string CompatibilePart::Name() const {
    // The numeric value of the type is the index, so this order must follow PartType. A value
    // beyond the eleven names makes at() throw.
    constexpr std::array names = {"hood",    "frontBumper", "rearBumper", "rims",   "skirts", "decals",
                                  "exhaust", "spoiler",     "tires",      "plates", "brakes"};
    return names.at(std::size_t(type));
}

void CompatibilePart::SetActive(bool active) {
    Object().SetActive(active);
}

} // namespace Lotmark::Customization
