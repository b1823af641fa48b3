/*
 * Shows how far a run has come, as a medal and as a bar that fills up. Both read the state of the
 * run from the mission and its challenges through MissionFacts. For the bar, SetProgress fixes the
 * goal and StartProgress sets it off, after which OnFrame moves it until the goal is reached.
 */
#include "game/missions/ui/MissionMedals.h"

#include "engine/ui/Image.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIMissionMedal) {
    c.Base<Component>().FIELD(trophiesIcons).FIELD(trophiesText).FIELD(image).FIELD(trophyText);
    c.FIELD(rays).FIELD(landing);
}

DESCRIBE(UIMissionProgressSlider) {
    c.Base<Component>().FIELD(slider).FIELD(sliderHandle).FIELD(trophies).METHOD(StartProgress);
}

void UIMissionMedal::SetProgress(const LotmarkMission& mission) {
    auto won = std::size_t(std::ranges::count_if(MissionFacts::Challenges(mission),
                                                 [](const auto& each) { return each->IsCompleted(); }));
    // More wins than icons keep the last icon: with three icons, four wins still give index 2.
    image->SetSprite(trophiesIcons.at(std::min(won, trophiesIcons.size() - 1)));
    trophyText->SetText(trophiesText.at(std::min(won, trophiesText.size() - 1)));
}

void UIMissionMedal::Land(bool isWon) {
    rays->SetActive(isWon);
    landing->Restart();
}

void UIMissionProgressSlider::SetProgress(const LotmarkMission& mission) {
    // An unfinished run stops halfway to the first medal. A finished one starts from 0 and adds up
    // its challenges.
    progress = mission.IsCompleted() ? 0 : 0.5f;
    if (!mission.IsCompleted()) return;
    for (const auto& challenge : MissionFacts::Challenges(mission)) {
        auto& goals = *challenge->objectivesComponent;
        if (goals.Objectives().empty()) continue;
        progress += goals.Objectives().front()->Progress();
        // The first challenge that is not completed ends the sum, so later ones add nothing.
        // Progress of 1 and then 0.4 gives 1.4.
        if (!goals.AreObjectivesCompleted()) return;
    }
}

void UIMissionProgressSlider::StartProgress() {
    fraction = 0;
    ShowValue(0);
}

void UIMissionProgressSlider::OnFrame() {
    if (fraction >= 1) return;
    // The cap at 1 makes the last step land exactly on the goal, and the check above then stops
    // further work.
    fraction = std::min(fraction + FrameTime(), 1.f);
    ShowValue(progress * fraction);
}

void UIMissionProgressSlider::ShowValue(float value) {
    if (trophies.size() < 2) return;
    std::size_t best = trophies.size() - 1;
    // With three sprites a value of 1.4 fills 0.7 of the bar and shows sprite 1. The value is set
    // before End is read for the handle.
    slider->SetValue(value / float(best));
    sliderHandle->SetSprite(trophies[std::min(std::size_t(value), best)]);
    sliderHandle->Rect().SetAnchors({slider->End(), 0.5f}, {slider->End(), 0.5f});
}

} // namespace Lotmark
