#pragma once

#include "engine/scene/Component.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine
namespace Nembrio::UI {
class Label;
}
namespace Lotmark {
class StarsBar;
}

namespace Lotmark::Garage {

// Shows a car with its name, its stars and the sign of its garage.
class UICarPanel : public engine::Component {
    DESCRIBED(UICarPanel)

public:
    static engine::Ref<engine::Sprite> GetGarageSymbol(const std::string& carStoreType);

    engine::Handle<Nembrio::UI::Label> carName;
    engine::Handle<engine::Image> carImage;
    engine::Handle<engine::Image> carPaint; // over the picture, in the colour that its owner chose
    engine::Handle<engine::Image> carIcon;  // these four may be none
    engine::Handle<engine::Image> playerImage;
    engine::Handle<StarsBar> starsBar;
    std::string waitLocalKey;

    bool isMine = true;
    RoomPlayer networkPlayer; // whose it is otherwise

    virtual void UpdateCar(const std::string& carStoreType);
    virtual void OnButtonClick(); // offers another car, or shows the profile of its owner
};

} // namespace Lotmark::Garage
