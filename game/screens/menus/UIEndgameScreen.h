#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace Nembrio::Missions {
class IMission;
class RewardBase;
} // namespace Nembrio::Missions

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

class LotmarkMission;
class SlideInEffect;
class UIMissionHeader;
class UIMissionLeaderboard;
class UIMissionMedal;
class UIMissionProgressSlider;
class UIMultiPlayerSummaryRewardPanel;
class UIMultiVehicleCarsPanels;
class UIObjectiveListElement;
class UISinglePlayerSummaryRewardPanel;

namespace Gameplay {
class InterstitialAfterMission;
}

namespace Garage {
class UICarPanel;
}

// Shows how a mission has ended and what it has paid, and leads back to the town or into another try.
class UIEndgameScreen final : public Nembrio::UI::ModalWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UIEndgameScreen)

public:
    engine::Handle<UIMissionHeader> header;
    engine::Handle<UIObjectiveListElement> objectiveElement;
    engine::Handle<engine::SceneObject> succesImage, failedImage;    // the banners
    engine::Handle<Nembrio::UI::Label> failReason;                   // of a joint mission
    std::vector<engine::Handle<Nembrio::UI::Label>> soloFailReasons; // where a win names its medal
    engine::Handle<Nembrio::UI::Label> onceMore; // after a joint mission: how to play another
    std::string successSound = "success", failureSound = "failure";

    // The four layouts, and what is in them.
    engine::Handle<engine::SceneObject> singleMissionPanelLeft, generatedMissionPanelLeft;
    engine::Handle<engine::SceneObject> multiMissionPanel, multiVehiclePanel;
    engine::Handle<Garage::UICarPanel> playerCar, generatedPlayerCar;
    engine::Handle<Nembrio::UI::Label> scoreLabel, progresScoreLabel;
    engine::Handle<UIMissionMedal> careerMedal, missionMedal;
    engine::Handle<UIMissionProgressSlider> progressSlider;
    engine::Handle<engine::SceneObject> nextLevelUnlockedPanel, trialUnlocked, beatGhostMessage;
    engine::Handle<UISinglePlayerSummaryRewardPanel> rewardPanel, generatedRewardPanel,
        multiVehicleRewardPanel;
    engine::Handle<UIMultiPlayerSummaryRewardPanel> multiRewardPanel;
    engine::Handle<UIMissionLeaderboard> multiplayerLeaderboard;
    engine::Handle<UIMultiVehicleCarsPanels> multiVehiclesPanels;

    engine::Handle<Nembrio::UI::Button> restartButton, restartForVideo, continueButton;
    engine::Handle<Nembrio::UI::Button> leaveButton; // in place of Continue, where another try leads on
    engine::Handle<SlideInEffect> continueButtonEffect;
    engine::Handle<Gameplay::InterstitialAfterMission> videoPerInterval; // may be none

    void SetMissionData(engine::Ref<LotmarkMission> mission); // before it shows; none: the selected one
    void OnContinueButtonClick();
    void MultiplyRewards();
    void ProcessBackRequest() override; // as Continue, once that is there

protected:
    void Initialize() override;
    void Deinitialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void HandleLevelLoaded();
    void GoWithLevel();
    void HandleMissionRewardAcquired(Nembrio::Missions::IMission&, Nembrio::Missions::RewardBase& reward);
    void ShowRoles();
    UISinglePlayerSummaryRewardPanel& PanelOfRewards() const;
    bool IsSuccess() const;
    void SetRewards();
    void SetStatus();
    const char* Headline() const;
    void SetFailReason();
    void InviteToOneMore();
    void SetScore();
    void SetGeneratedScore();
    void NoteFinishedMission();
    void OfferWaysOut();
    void OfferContinue();
    Nembrio::UI::Button& WayBack() const;

    engine::Ref<LotmarkMission> missionInfo;
    std::vector<engine::Ref<Nembrio::Missions::RewardBase>> acquiredRewards; // in this run
    bool isFirstWin = false;                                                 // if this run is won
    int trialsBefore = 0; // that were open as this run began
    std::vector<engine::Subscription> following, collecting;
    engine::Subscription awaitingWinner;
};

} // namespace Lotmark
