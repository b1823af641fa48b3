#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// A row that names something and shows its value.
class KeyValueLabel final : public engine::Component {
    DESCRIBED(KeyValueLabel)

public:
    engine::Handle<Nembrio::UI::Label> keyLabel; // else the first two below
    engine::Handle<Nembrio::UI::Label> valueLabel;
    engine::Handle<engine::Image> icon; // may be none
    std::string key;

    void SetLabels(std::string_view keyText, std::string_view valueText); // both raw

    void OnCreated() override;
};

} // namespace Lotmark
