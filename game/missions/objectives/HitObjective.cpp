#include "game/missions/objectives/HitObjective.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(HitObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(hitsCounter);
}
DESCRIBE(HitObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(numberOfHits).FIELD(otherTag).FIELD(scoreTextLocalKey);
}

void HitObjective::Reset() {
    hitTimes.clear();
    data->hitsCounter = 0;
    WithRecord::Reset();
}

void HitObjective::TrackingStarts() {
    data->hitsCounter = 0;
    hitTimes.clear();
    rewinds = Moment::WentBack.Add({this, &HitObjective::DropUndoneHits});
    vehicles = GameplayEvents::VehicleLoaded.Add({this, &HitObjective::FollowVehicle});
    FollowVehicle();
}

void HitObjective::TrackingStops() {
    for (Subscription* each : {&vehicles, &entries, &exits, &rewinds}) each->End();
}

void HitObjective::FollowVehicle() {
    collidersInside.clear();
    if (!PlayersCar::Vehicle()) return;
    auto enter = [this](Handle<Vehicle>, Handle<SceneObject> trigger) { Enter(*trigger); };
    auto leave = [this](Handle<Vehicle>, Handle<SceneObject> trigger) {
        auto inside = collidersInside.find(trigger.Identity());
        if (inside != collidersInside.end() && --inside->second == 0) collidersInside.erase(inside);
    };
    entries = PlayersCar::Vehicle()->VehicleTriggerEnter.Add({this, enter});
    exits = PlayersCar::Vehicle()->VehicleTriggerExit.Add({this, leave});
}

void HitObjective::Enter(const SceneObject& trigger) {
    if (trigger.Tag() != otherTag || ++collidersInside[trigger.Identity()] > 1) return;
    hitTimes.push_back(SharedProperties::ElapsedTime()->Value());
    if (++data->hitsCounter == numberOfHits) Update();
}

void HitObjective::DropUndoneHits() {
    const float now = SharedProperties::ElapsedTime()->Value();
    data->hitsCounter -= int(std::erase_if(hitTimes, [now](float time) { return time > now; }));
}

} // namespace Lotmark
