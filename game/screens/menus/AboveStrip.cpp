#include "game/screens/menus/AboveStrip.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/plugins/interfaces/IAds.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AboveStrip) {
    c.Base<Component>();
}

void AboveStrip::OnLateFrame() {
    if (!Core::Plugins() || !Core::Adverts()) return;
    const Nembrio::Plugins::IBanner& banner = Core::Plugins()->Ads().Banner();
    isRoomKept = (isRoomKept || banner.IsShown()) && !Core::Adverts()->DisplayRestrictions().IsLocked();
    RectTransform& rect = *Get<RectTransform>();
    float room = isRoomKept ? banner.RoomIn(GetAbove<Canvas>()->Root()->Rect().Size()) : 0;
    if (rect.OffsetMin().y != room) rect.SetOffsetMin({0, room});
}

} // namespace Lotmark
