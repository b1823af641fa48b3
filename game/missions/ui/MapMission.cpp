/*
 * Dresses a map marker for the mission that SetMission hands over, and keeps it up to date. Two
 * badges follow the status of their requirements through subscriptions. The time, or the number of
 * players, is written anew about once a second by OnFrame.
 */
#include "game/missions/ui/MapMission.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/requirements/AttemptsRequirement.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/requirements/VehicleRequirements.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Missions::RequirementBase;

DESCRIBE(MapMission) {
    c.Base<Component>();
    c.FIELD(background).FIELD(typeIcon).FIELD(showCups).FIELD(cups);
    c.FIELD(carRequirement).FIELD(forVideo).FIELD(timerPanel).FIELD(timerLabel);
}

// Needs a mission, since it is read without a check. ShowIcon and ShowTime work on the stored one,
// so it is set first.
void MapMission::SetMission(Ref<LotmarkMission> mission) {
    parkingMission = mission;
    if (background) background->SetColor(mission->MissionColor());
    ShowIcon();
    auto all = mission->GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    watchingCar =
        ShowWhileUnmet(carRequirement, all ? all->GetFirstRequirement<VehicleRequirement>() : nullptr);
    watchingAttempts =
        ShowWhileUnmet(forVideo, all ? all->GetFirstRequirement<AttemptsRequirement>() : nullptr);
    ShowTime();
}

void MapMission::ShowIcon() {
    if (!typeIcon) return;
    // Limits the medal to the cups there are: medal 4 with three cups takes the last. With no cups
    // or no medal it is 0, and the mission's own icon is used.
    const int medal = showCups ? std::min(MissionFacts::BestMedal(*parkingMission), int(cups.size())) : 0;
    // Without a sprite the marker keeps the one it has.
    if (Ref<Sprite> sprite = medal > 0 ? cups[std::size_t(medal) - 1] : parkingMission->Icon())
        typeIcon->SetSprite(sprite);
}

Subscription MapMission::ShowWhileUnmet(const Handle<SceneObject>& badge,
                                        const Ref<RequirementBase>& requirement) {
    // A mission without this requirement hides the badge, which may still show from the mission
    // before.
    if (badge) badge->SetActive(requirement && !requirement->IsMet());
    if (!badge || !requirement) return {};
    return requirement->StatusUpdated.Add(
        {this, [badge](RequirementBase& changed) { badge->SetActive(!changed.IsMet()); }});
}

void MapMission::OnFrame() {
    timerUpdatingTime += Clock::UnscaledFrameTime();
    // OnEnabled sets the sum to 1, so the first frame already exceeds it and shows the time.
    // Unscaled time keeps this going when the game's time is slowed.
    if (timerUpdatingTime <= 1) return;
    timerUpdatingTime = 0;
    ShowTime();
}

void MapMission::ShowTime() {
    constexpr int withoutTime = 30; // seconds
    if (!timerPanel || !parkingMission) return;
    if (auto players = MissionFacts::Requirement<PlayerCountRequirement>(*parkingMission)) {
        // A joint mission shows its panel only once someone has joined, and switches it back on
        // itself. For other missions the panel stays as it is, and a hidden one gets no text.
        timerPanel->SetActive(players->Assigned() > 0);
        return timerLabel->SetTextDirectly(Format("{0}/{1}", players->Assigned(), players->maxPlayers));
    }
    if (!timerPanel->IsActiveSelf()) return;
    Ref<GeneratedMission> job = As<GeneratedMission>(parkingMission);
    // Rounded up, so that 59.2 seconds read 0:01:00 and the last second still reads 1.
    int seconds = job ? int(std::ceil(job->RemainingTime().TotalSeconds())) : withoutTime;
    // 3725 seconds read 1:02:05. At 0 or below the last text stays.
    if (seconds > 0)
        timerLabel->SetTextDirectly(
            Format("{0}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

} // namespace Lotmark
