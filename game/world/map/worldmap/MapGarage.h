#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Lotmark {

class NavigationItem;
namespace Garage {
class GarageInfo;
}

// Gives a marker on the map the icon and colour of its garage or dealer.
class MapGarage final : public engine::Component {
    DESCRIBED(MapGarage)

public:
    engine::Handle<engine::Image> background;
    engine::Handle<engine::Image> icon;

    // What the catalogue leaves out stays as the template has it.
    void SetGarage(const Garage::GarageInfo& info, NavigationItem& item, bool isCarDealer);
    void SetIcon(engine::Ref<engine::Sprite> sprite);
    void SetIconColor(const engine::Color& color);
    void SetBackgroundColor(const engine::Color& color);
};

} // namespace Lotmark
