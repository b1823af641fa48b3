/*
 * Goes through its children once at the start and hangs a sign above each garage entrance whose
 * garage GarageModule knows, destroying the entrances it has no info for.
 */
#include "game/screens/signs/GarageCanvasCreator.h"

#include "game/garage/scene/GarageModule.h"
#include "game/screens/signs/GarageCanvas.h"
#include "game/world/triggers/GarageTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageCanvasCreator) {
    c.Base<Component>().FIELD(garageCanvasTemplate);
}

void GarageCanvasCreator::OnStarted() {
    for (const Ref<SceneObject>& child : Object().Children()) {
        Handle<GarageTrigger> entrance = child->Get<GarageTrigger>();
        // Children that carry no GarageTrigger are left as they are, neither given a sign nor
        // removed.
        if (!entrance) continue;
        if (Ref<Garage::GarageInfo> info = Garage::GarageModule::GetGarageInfo(entrance->garageToLoad))
            InGameCanvas::HangAbove(*child, *garageCanvasTemplate)
                ->Get<GarageCanvas>()
                ->Initialize(*info, entrance->isCarDealer);
        else
            child->Destroy();
    }
}

} // namespace Lotmark
