/*
 * Makes a fixed number of arrows from one template below an object that is kept for good, and
 * hides them from a given index on. A failed arrow ends the filling, so the list never gets an
 * empty handle from Create.
 */
#include "game/world/gps/GPSArrowsPool.h"

#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/world/gps/GPSConfig.h"

namespace TrafficSystem::GPS {

using namespace engine;

DESCRIBE(IGPSArrow) {}

DESCRIBE(GPSArrowsPool) {
    c.Base<Component>();
}

Handle<GPSArrowsPool> GPSArrowsPool::Create(const GPSConfig& config) {
    Handle<SceneObject> object = scenes.Active()->Create("GPSArrowsPool");
    object->KeepForGood();
    Handle<GPSArrowsPool> pool = object->Add<GPSArrowsPool>();
    Ref<Template> model = resources.Load<Template>(config.arrowTemplatePath);
    for (int i = 0; i < config.gpsArrowPoosSize; ++i) {
        Handle<IGPSArrow> arrow = model ? model->Create(object)->GetBelow<IGPSArrow>(true) : nullptr;
        if (!arrow) {
            Nembrio::Log::ErrorFormat("The GPS has no arrows: there is none in \"{0}\"",
                                      config.arrowTemplatePath);
            // A missing template would fail on each round alike, so the error is logged once.
            break;
        }
        pool->arrows.push_back(arrow);
    }
    pool->HideAll();
    return pool;
}

void GPSArrowsPool::HideFrom(std::size_t first) {
    // With five arrows, HideFrom(2) disables the last three; an index past the end changes
    // nothing.
    for (std::size_t i = first; i < arrows.size(); ++i) arrows[i]->Enable(false);
}

} // namespace TrafficSystem::GPS
