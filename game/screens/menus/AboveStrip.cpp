/*
 * Takes the object's height at creation as its ground, and on late frames sets it to that, plus
 * the height of the advert strip if the two overlap sideways. Once a banner has been shown the
 * lift stays, until the adverts are bought off.
 */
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

void AboveStrip::OnCreated() {
    ground = Get<RectTransform>()->AnchoredPosition().y;
}

void AboveStrip::OnLateFrame() {
    if (!Core::Plugins() || !Core::Adverts()) return;
    bool areBoughtOff = Core::Adverts()->DisplayRestrictions().IsLocked();
    // The flag is shared, so an object created later on another screen is lifted from its first
    // frame.
    wasWanted = (wasWanted || Core::Plugins()->Ads().Banner().IsShown()) && !areBoughtOff;
    Vector2 position = Get<RectTransform>()->AnchoredPosition();
    float height = ground + (wasWanted ? Lift() : 0);
    if (position.y != height) Get<RectTransform>()->SetAnchoredPosition({position.x, height});
}

// Strips stand in the middle.
float AboveStrip::Lift() const {
    RectTransform& screen = GetAbove<Canvas>()->Root()->Rect();
    Vector2 strip = Core::Plugins()->Ads().Banner().RoomIn(screen.Size());
    Rect own = Get<RectTransform>()->AreaIn(screen);
    float middle = screen.Area().x + screen.Size().x / 2;
    // On a screen from 0 to 1000, a strip 400 wide covers 300 to 700: an object that ends at 290
    // is beside it and isn't lifted.
    bool isBeside = own.x + own.width < middle - strip.x / 2 || own.x > middle + strip.x / 2;
    return isBeside ? 0 : strip.y;
}

} // namespace Lotmark
