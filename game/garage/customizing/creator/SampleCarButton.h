#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Customization {

class CarCreator;

// One entry of the car creator's list; it puts its sample on the car.
class SampleCarButton final : public engine::Component {
    DESCRIBED(SampleCarButton)

public:
    std::string type; // "Rims", "RearWing" and so on
    int elementIndex = 0;
    engine::Handle<CarCreator> scriptCar;

    void Click() { ChooseElement(type); }
    void ChooseElement(std::string_view kind); // an unknown one does nothing
};

} // namespace Lotmark::Customization
