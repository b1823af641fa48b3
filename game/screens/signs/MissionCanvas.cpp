/*
 * Fills a sign from one mission and keeps its changing parts current. Initialize stores the
 * mission first, because the methods it then calls read it. Afterwards the rewards are set again
 * whenever the crate window is hidden, the car icon goes once the vehicle requirement is met, and
 * the time left is rewritten about once a second while the sign is in sight.
 */
#include "game/screens/signs/MissionCanvas.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/requirements/VehicleRequirements.h"
#include "game/missions/ui/UIRewardsPanel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionCanvas) {
    c.Base<InGameCanvas>().FIELD(bkg).FIELD(icon);
    c.FIELD(multiplayerColor).FIELD(multiplayerIcon).FIELD(generatedColor).FIELD(generatedSprite);
    c.FIELD(carBkg).FIELD(carIcon).FIELD(carIcons).FIELD(carColors);
    c.FIELD(rewardsPanel).FIELD(timerPanel).FIELD(timer);
}

void MissionCanvas::Initialize(Ref<LotmarkMission> mission) {
    if (!mission) return;
    parkingMission = mission;
    SetBackground();
    icon->SetSprite(mission->Icon());
    // The next crate of an order may be another once one has been opened.
    if (auto window = Core::UI()->GetWindow("UILootOpenWindow"))
        watchingCrates = window->Hidden.Add({this, &MissionCanvas::UpdateRewards});
    UpdateRewards();
    SetCarIcon();
    SetTimer();
}

void MissionCanvas::SetBackground() {
    bool isJoint = parkingMission->IsMultiplayer();
    // A mission that is both joint and generated is shown as joint. One that is neither gets only
    // a colour and keeps the sprite the background already has.
    if (!isJoint && !parkingMission->IsGenerated()) return bkg->SetColor(parkingMission->MissionColor());
    bkg->SetColor(isJoint ? multiplayerColor : generatedColor);
    bkg->SetSprite(isJoint ? multiplayerIcon : generatedSprite);
}

void MissionCanvas::UpdateRewards() {
    if (rewardsPanel) rewardsPanel->SetRewards(*parkingMission);
}

void MissionCanvas::SetCarIcon() {
    // Ended before the early return below, which would otherwise leave the sign following an
    // earlier requirement.
    watchingCar.End();
    auto all = parkingMission->GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    Ref<VehicleRequirement> cars = all ? all->GetFirstRequirement<VehicleRequirement>() : nullptr;
    bool isMissing = cars && !parkingMission->AreVehicleRequirementsMet();
    ShowCarIcon(isMissing);
    if (!isMissing) return;
    if (!carIcons.empty()) carIcon->SetSprite(carIcons.front());
    if (!carColors.empty()) carIcon->SetColor(carColors.front());
    watchingCar =
        cars->StatusUpdated.Add({this, [this](Nembrio::Missions::RequirementBase& changed) {
                                     // An update that leaves the requirement unmet changes
                                     // nothing; the first one that meets it hides the icon and
                                     // ends the subscription.
                                     if (!changed.IsMet()) return;
                                     Nembrio::Log::Info("HandleVehicleRequirementStatusUpdated, True");
                                     ShowCarIcon(false);
                                     watchingCar.End();
                                 }});
}

void MissionCanvas::ShowCarIcon(bool isShown) {
    carBkg->Object().SetActive(isShown);
    carIcon->Object().SetActive(isShown);
}

void MissionCanvas::SetTimer() {
    if (!timerPanel) return;
    Ref<GeneratedMission> job = As<GeneratedMission>(parkingMission);
    // A mission that is no GeneratedMission counts as having no time left, so its panel is hidden
    // just like that of a job that has run out.
    TimeSpan left = job ? job->RemainingTime() : TimeSpan();
    timerPanel->SetActive(left > TimeSpan());
    // One hour, two minutes and five seconds read 1:02:05.
    if (left > TimeSpan())
        timer->SetTextDirectly(Format("{0}:{1:00}:{2:00}", left.Hours(), left.Minutes(), left.Seconds()));
}

void MissionCanvas::OnFrame() {
    // Once SetTimer has switched the panel off, the updates stop here.
    if (!timerPanel || !timerPanel->IsActiveSelf()) return;
    timerUpdatingTime += FrameTime();
    // The time goes on adding up out of sight, so a sign that comes back into view after more than
    // a second is brought up to date in that frame.
    if (timerUpdatingTime <= 1 || !IsInSight()) return;
    timerUpdatingTime = 0;
    SetTimer();
}

} // namespace Lotmark
