/*
 * Once a second makes the first object with the tag the GPS target, so that the route keeps up
 * with a moving one.
 */
#include "game/world/gps/GuideToRunaway.h"

#include "engine/scene/Scene.h"
#include "game/common/Moment.h"
#include "game/world/gps/TrafficGPS.h"

namespace TrafficSystem::GPS {

using namespace engine;

DESCRIBE(GuideToRunaway) {
    c.Base<Component>().FIELD(runawayTag);
}

namespace {

void LeadTo(const std::vector<Handle<SceneObject>>& runaways) {
    Handle<TrafficGPS> gps = TrafficGPS::Instance();
    if (runaways.empty() || !gps || !Lotmark::Moment::hasGameStarted) return;
    // With no lane near enough, the former target and the drawing stay as they were.
    if (gps->GuideToTargetPoint(runaways.front()->Transform().Position())) gps->SetDrawPath(true);
}

} // namespace

Routine GuideToRunaway::Guide() {
    while (true) {
        co_await Seconds(1);
        LeadTo(scenes.FindTagged(runawayTag));
    }
}

} // namespace TrafficSystem::GPS
