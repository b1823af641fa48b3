/*
 * Turns a prepared level into the selected generated mission while the component is being created:
 * placeholders move onto the route, props are set on the ground, and finish and car placement take
 * their poses. With a mission of another kind, or one without waypoints, the level stays as it was
 * built. Guidance by GPS is separate from this and waits for the level to load.
 */
#include "game/missions/generation/GeneratedLevelCreator.h"

#include "engine/physics/Queries.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/world/gps/GPSManager.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(GeneratedLevelCreator) {
    c.Base<Component>();
    c.Order(Hook::Created, -100); // the placeholders wake where they belong, or not at all
    c.FIELD(waypoints).FIELD(finish).FIELD(objectToMoveToCarPlacement).FIELD(enableGPS);
}

void GeneratedLevelCreator::OnCreated() {
    Log::Info("Level creator awake");
    Ref<GeneratedMission> mission = As<GeneratedMission>(SelectedMissionController::Mission());
    // LayOut takes size() - 1 as its last point, so an empty route must be stopped here.
    if (mission && !mission->generationData->waypoints.empty()) {
        Log::Info("Generated mission is not null, identifier = " + mission->Identifier());
        LayOut(*mission->generationData);
    }
    if (enableGPS)
        awaitingLevel = GameplayEvents::LevelLoaded.Add({this, &GeneratedLevelCreator::StartGuiding});
}

void GeneratedLevelCreator::LayOut(const GeneratedMissionData& data) {
    std::size_t last = data.waypoints.size() - 1;
    for (std::size_t i = 0; i < waypoints->Children().size(); ++i) {
        SceneObject& placeholder = *waypoints->Children()[i];
        Log::Info(i < last ? "Point moved" : "Point disabled");
        // The last point is kept for the finish: a route of four points moves placeholders 0 to 2
        // and switches off those from 3 on.
        if (i >= last) {
            placeholder.SetActive(false);
            continue;
        }
        const WaypointData& point = data.waypoints[i];
        placeholder.Transform().SetPose(point.position, data.GetRotation(i));
        if (point.isScalable) placeholder.Transform().SetLocalScale(point.scale * 2);
        for (const PropsData& prop : point.props) PlaceProp(prop);
    }
    if (objectToMoveToCarPlacement)
        objectToMoveToCarPlacement->SetPose(data.TriggerPosition(), data.TriggerRotation());
    if (finish) finish->SetPose(data.waypoints[last].position, data.GetRotation(last));
}

void GeneratedLevelCreator::PlaceProp(const PropsData& prop) {
    constexpr float above = 5, reach = 20, gap = 0.01f; // metres
    Ref<Template> made = resources.Load<Template>(prop.templatePath);
    // An unknown template costs only this prop; the rest of the layout goes on.
    if (!made) return Log::WarningFormat("A job names the unknown prop \"{0}\".", prop.templatePath);
    RayHit ground;
    QueryFilter filter{.layers = LayerMask::Of({"Chanks"}), .triggers = false};
    // The ray starts 5 above the prop and is 20 long, so it finds ground down to 15 below the
    // given position. Without a hit the prop is left out.
    if (!Raycast(prop.position + Vector3::Up() * above, Vector3::Down(), reach, filter, ground)) return;
    // The prop's own rotation applies first and the tilt onto the slope second; swapped, the tilt
    // would turn along with the prop.
    Quaternion onSlope = Quaternion::FromTo(Vector3::Up(), ground.normal) * Quaternion::Euler(prop.rotation);
    made->Create(ground.point + Vector3::Up() * gap, onSlope, &Object());
}

// The waypoints tell the GPS of themselves only while the level loads.
void GeneratedLevelCreator::StartGuiding() {
    // Ends the subscription first, so that guidance is started once and not again by a later
    // LevelLoaded.
    awaitingLevel.End();
    GPS::GPSManager::Instance()->ActivateGPSThroughWaypoints(true);
}

} // namespace Lotmark
