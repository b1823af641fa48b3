#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Nembrio::UI {

class Label;

// Shows a key or a part of the gamepad as it looks there: by its printed name, or as the gamepad's cross with
// the arm that is meant.
class KeyCap final : public engine::Component {
    DESCRIBED(KeyCap)

public:
    engine::Handle<Label> label;
    engine::Handle<engine::Image> cross; // its upper arm is the one that shines
    engine::Ref<engine::Sprite> wholeCross;

    static constexpr std::string_view anyArm = "dpad";

    // By their names in the bindings.
    void Show(const std::string& part);
    static std::string PrintedName(const std::string& part); // for texts, too
};

} // namespace Nembrio::UI
