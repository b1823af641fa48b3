#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/progression/goals/ShownCount.h"

namespace engine {
class Selectable;
}
namespace Nembrio::UI {
class Label;
class ProgressBar;
} // namespace Nembrio::UI
namespace Nembrio::Audio {
class ICoreAudioSource;
}
namespace Lotmark {
class IconFlights;
class UISparks;
} // namespace Lotmark

namespace Milestones {

class BaseMilestone;

// Fills the bar of the current milestone, and pays when it is claimed. The counting begins with this window.
class MilestonesWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(MilestonesWindow)

public:
    engine::Handle<Nembrio::UI::Label> mainCounter, leftCounter, rightCounter; // levels
    engine::Handle<Nembrio::UI::Label> missionMessage;
    engine::Handle<Nembrio::UI::Label> progressCounterBack, progressCounterFront; // on groove and filling
    engine::Handle<Nembrio::UI::ProgressBar> progressBar;
    engine::Handle<engine::SceneObject> rewardsContainer;
    // Each holds a label, and an "Icon" with an effect.
    std::vector<engine::Handle<engine::SceneObject>> rewards;
    engine::Handle<engine::SceneObject> medal;
    engine::Handle<engine::Selectable> claimButton, closeButton;
    engine::Handle<Lotmark::UISparks> dustEffect, completedEffect;
    engine::Handle<Lotmark::IconFlights> flights;
    engine::Handle<engine::SceneObject> purse; // where each currency has a counter with an "Icon"
    float progressAnimationSpeed = 2;          // lengths of the bar per second
    float progressAnimationSpeedDelta = 0.1f;  // more of them each second
    float iconLayoutForCurrency = 60;          // widths of the icons
    float iconLayoutForRandomParts = 110;
    std::string tutorialToPlay; // when a bar is full; may be empty
    std::string progresSoundKey, milestoneCompletedSoundKey;

    int HierarchyPower() const override { return 6; }

    void Populate();
    void CompleteMilestone(); // the claim

    void OnFrame() override;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnWillHide() override;
    void OnHidden() override;
    void OnPatched() override { Populate(); }

private:
    void ShowLevels();
    void ShowRewards();
    void ShowMedal();
    void ShowCount(float done);
    void StopAnimations();
    void EndAnimation();
    void RevealRewards();
    void GrantRewards();
    void SendToPurse();

    engine::Ref<BaseMilestone> milestone; // none after the last
    Lotmark::ShownCount progress;
    bool animationInProgress = false;
    float animationSpeed = 0;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> progressAudio, completedAudio;
};

} // namespace Milestones
