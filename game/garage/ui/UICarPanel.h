#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

// Shows a car with its name and the sign of its garage.
class UICarPanel : public engine::Component {
    DESCRIBED(UICarPanel)

public:
    engine::Handle<Nembrio::UI::Label> carName;
    engine::Handle<engine::Image> carImage;
    engine::Handle<engine::Image> carIcon; // may be none

    virtual void UpdateCar(const std::string& carStoreType);
};

} // namespace Lotmark::Garage
