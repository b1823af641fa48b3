/*
 * Dresses a sign for a garage or its dealer from one GarageInfo; the flag picks which colour and
 * picture are taken.
 */
#include "game/screens/signs/GarageCanvas.h"

#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/common/Moment.h"
#include "game/garage/scene/GarageInfo.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageCanvas) {
    c.Base<InGameCanvas>().FIELD(icon);
}

void GarageCanvas::Initialize(const Garage::GarageInfo& info, bool isCarDealer) {
    if (!isCarDealer && Moment::IsLesson()) return Object().SetActive(false);
    icon->SetColor(isCarDealer ? info.carDealerColor : info.garageColor);
    const std::string& picture = isCarDealer ? info.carDealerIconResourcePath : info.garageIconResourcePath;
    // An empty path keeps the sprite that the icon already has, while the colour is set either
    // way.
    if (!picture.empty()) icon->SetSprite(resources.Load<Sprite>(picture));
}

} // namespace Lotmark
