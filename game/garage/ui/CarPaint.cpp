#include "game/garage/ui/CarPaint.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/customizing/CarCustomizationModule.h"
#include "game/garage/customizing/CarSettings.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark::Garage {

using namespace engine;
using namespace Customization;

namespace {

// The others tell only how the car looks that they drive.
int ToldColor(const RoomPlayer& owner, const std::string& carID) {
    if (PlayerProperties::GetPlayerVehicleType(owner) != VehiclesInfo::GetVehicleStoreKey(carID)) return 0;
    auto look = CarLook::Parse(
        PlayerProperties::GetCustomData<std::string>(owner, CarCustomizationModule::propertyKey));
    return look ? look->bodyColor : 0;
}

// As in car.glsl, where a light roof turns black on such a car.
bool IsPale(const Color& paint) {
    return std::min({paint.r, paint.g, paint.b}) >= 0.64f;
}

} // namespace

// The picture has the first colour already, and not every car can be painted.
void CarPaint::Show(Image& paint, const std::string& carID, const RoomPlayer& owner) {
    paint.SetEnabled(false);
    Ref<VehicleInfo> car = VehiclesInfo::GetItem(carID);
    if (!car) return;
    CarSettings look;
    look.Init(carID);
    const int color = IsLocal(owner) ? look.BodyColorIndex() : ToldColor(owner, carID);
    if (color <= 0 || color >= std::ssize(look.BodyColors)) return;
    const Color& chosen = look.BodyColors[color];
    paint.SetEnabled(true);
    paint.SetSprite(resources.Load<Sprite>(car->renderAssetPath + (IsPale(chosen) ? "PalePaint" : "Paint")));
    paint.SetColor(chosen);
}

} // namespace Lotmark::Garage
