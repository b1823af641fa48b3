/*
 * Decides whether a mission may start by what the player has found or won elsewhere, and words
 * what he still lacks. Missions are looked up by id through the missions module each time, so none
 * is held here. While the star requirement is tracked, the subscriptions in watching call Update
 * whenever something it counts may have changed. The parking requirement adds wording and a prompt
 * to the completion rule it inherits.
 */
#include "game/missions/requirements/ProgressRequirements.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/missions/MissionsModule.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DiscoverRequirementData) {
    c.Base<Nembrio::Missions::RequirementData>().FIELD(isDiscovered);
}
DESCRIBE(DiscoverRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>();
}
DESCRIBE(MissionWithStarsRequirement::Missions) {
    c.FIELD(missionId).FIELD(requiredStars);
}
DESCRIBE(MissionWithStarsRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(requiredMissions);
}
DESCRIBE(MissionsCompletionObligatoryRequirement) {
    c.Base<Nembrio::Missions::Presets::MissionsCompletionRequirement>();
}
DESCRIBE(ParkingMissionRequirement) {
    c.Base<MissionsCompletionObligatoryRequirement>();
}

namespace {

Ref<LotmarkMission> RegisteredMission(std::string_view id) {
    return Core::GetService<Nembrio::Missions::MissionsModule>()->GetMission<LotmarkMission>(id);
}

} // namespace

void DiscoverRequirementData::Reset() {
    RequirementData::Reset();
    isDiscovered = false;
}

// An empty list gives 1, which avoids dividing by zero and agrees with IsMet, where 0 of 0 is met.
// With two of three missions won well enough it gives about 0.67.
float MissionWithStarsRequirement::Progress() const {
    return requiredMissions.empty() ? 1 : float(CompletedMissions()) / float(requiredMissions.size());
}

std::string MissionWithStarsRequirement::ProgressText() const {
    std::string text;
    for (const auto& [id, stars] : requiredMissions) {
        if (Ref<LotmarkMission> mission = RegisteredMission(id))
            text += Format("{0}: ({1}/{2}). ", id, mission->GetData().starCount, stars);
    }
    return text;
}

int MissionWithStarsRequirement::CompletedMissions() const {
    return int(std::ranges::count_if(requiredMissions, [](const Missions& required) {
        Ref<LotmarkMission> mission = RegisteredMission(required.missionId);
        // All three must hold: an id without a registered mission counts as unmet, and so does a
        // completed mission with 2 stars where 3 are required.
        return mission && mission->IsCompleted() && mission->GetData().starCount >= required.requiredStars;
    }));
}

void MissionWithStarsRequirement::TrackingStarts() {
    for (const Missions& required : requiredMissions) {
        if (Ref<LotmarkMission> mission = RegisteredMission(required.missionId))
            watching.push_back(mission->StatusChanged.Add({this, [this](auto&, auto) { Update(); }}));
    }
    // The stars are counted after the status has changed.
    watching.push_back(LotmarkMission::MissionFinished.Add({this, [this](LotmarkMission&) { Update(); }}));
    // The events report later changes; this takes in what was won before the tracking began.
    Update();
}

std::string ParkingMissionRequirement::ProgressText() const {
    return "Finish mission " + Join(requiredMissions, " and ");
}

void ParkingMissionRequirement::ShowRequirementPrompt() {
    for (const std::string& id : requiredMissions) {
        Ref<LotmarkMission> mission = RegisteredMission(id);
        // Each mission not yet won gets a message of its own, so two of them give two messages.
        if (!mission || mission->WasCompleted()) continue;
        auto message = Make<MessageBase>();
        message->SetText("missions.finishFirst", {mission->TranslatedTitle()});
        MessagesWindow::Init()->DisplayMessage("failed", message);
    }
}

} // namespace Lotmark
