/*
 * Once a level has finished loading, turns the GPS to its object's position if the tutorial runs
 * and the GPS does not lead there yet.
 */
#include "game/progression/tutorials/TutorialDestination.h"

#include "engine/scene/SceneObject.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/world/gps/GPSManager.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(TutorialDestination) {
    c.Base<Component>().FIELD(tutorialID);
}

void TutorialDestination::OnCreated() {
    Lotmark::ChunksLoader::LoadingFinished.Add(this, &TutorialDestination::Guide);
}

void TutorialDestination::Guide() {
    Handle<Lotmark::GPS::GPSManager> gps = Lotmark::GPS::GPSManager::Instance();
    // A negative step stands for a tutorial that is unknown or not active; step 0 is running.
    if (!gps || Lotmark::TutorialsHandler::GetTutorialStep(tutorialID) < 0) return;
    if (!gps->IsGuidingTo(Transform().Position()))
        gps->ActivateGPSToSpecifiedTarget(Transform().Position(), true);
}

} // namespace Tutorials
