#pragma once

#include "engine/scene/Component.h"
#include "game/player/profile/RoomPlayer.h"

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

    bool isMine = true;
    RoomPlayer networkPlayer; // whose it is otherwise

    virtual void UpdateCar(const std::string& carStoreType);
    virtual void OnButtonClick(); // offers another car, or shows the profile of its owner
};

} // namespace Lotmark::Garage
