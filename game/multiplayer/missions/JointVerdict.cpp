#include "game/multiplayer/missions/JointVerdict.h"

#include "framework/missions/MissionBase.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayTime.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Missions::MissionBase;

DESCRIBE(JointVerdict) {
    c.Base<Nembrio::Missions::IMissionComponent>();
}

void JointVerdict::Leave() {
    if (Handle<MissionBase> mission = As<MissionBase>(parentMission))
        mission->RemoveComponent(Ref<Nembrio::Missions::IMissionComponent>(this));
}

void JointVerdict::Deinitialize() {
    waiting.Stop();
    parentMission = nullptr;
}

// It was added last, so it is asked only once all objectives are met. The clock stands at his time.
bool JointVerdict::ForbidMissionCompletion() {
    constexpr double newsTake = 0.5; // seconds
    Handle<GameplayTime> clock = GameplayTime::Instance();
    if (isGiven || !clock) return false;
    if (waiting.IsRunning()) return true;
    clock->PauseGameTime(true);
    PlayerProperties::SetCustomData(Nembrio::Networking::myPlayer(),
                                    MultiplayerMissionManager::MissionFinishTimeProperty,
                                    SharedProperties::ElapsedTime()->Value());
    waiting = AfterReal(newsTake, {this, &JointVerdict::Give});
    return true;
}

void JointVerdict::Give() {
    isGiven = true;
    if (parentMission && parentMission->IsStarted()) parentMission->Complete();
    if (Handle<GameplayTime> clock = GameplayTime::Instance()) clock->PauseGameTime(false);
}

} // namespace Lotmark
