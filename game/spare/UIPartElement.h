#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Kordyn {
class VehicleItem;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

// Steps through the parts that fit one place of a car, and saves the id of the one that the player stops at.
class UIPartElement final : public engine::Component {
    DESCRIBED(UIPartElement)

public:
    engine::Handle<Nembrio::UI::Label> partName;
    std::string noneParam; // key of the text for no part

    void SetParts(const std::string& installedPartKey, std::vector<engine::Ref<Kordyn::VehicleItem>> parts);
    void UpdatePart(); // shows the chosen part and saves it
    void NextPart() { Step(1); }
    void PreviousPart() { Step(-1); }

private:
    static constexpr int none = -1;

    void Step(int by);
    void ShowPart();

    std::vector<engine::Ref<Kordyn::VehicleItem>> vehicleParts;
    int vehiclePartIndex = none;
    engine::Ref<Nembrio::SmartProperty<std::string>> installedPart;
};

} // namespace Lotmark::Garage
