/*
 * Dresses a marker with the picture and colour of a garage or, if asked, of its dealer.
 */
#include "game/world/map/worldmap/MapGarage.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/world/map/NavigationItem.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapGarage) {
    c.Base<Component>().FIELD(background).FIELD(icon);
}

void MapGarage::SetGarage(const Garage::GarageInfo& info, NavigationItem& item, bool isCarDealer) {
    const std::string& picture = isCarDealer ? info.carDealerIconResourcePath : info.garageIconResourcePath;
    if (!picture.empty()) SetIcon(resources.Load<Sprite>(picture));
    const Color& color = isCarDealer ? info.carDealerColor : info.garageColor;
    // A colour equal to a default one counts as left out. Any other goes to the marker's initial
    // colour as well as to the icon, so that the two agree.
    if (color == Color()) return;
    item.ChangeInitColor(color);
    SetIconColor(color);
}

void MapGarage::SetIcon(Ref<Sprite> sprite) {
    icon->SetSprite(std::move(sprite));
}

void MapGarage::SetIconColor(const Color& color) {
    icon->SetColor(color);
}

void MapGarage::SetBackgroundColor(const Color& color) {
    background->SetColor(color);
}

} // namespace Lotmark
