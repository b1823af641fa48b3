#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/missions/ui/SharedCountdown.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark {

class LotmarkMission;
class UIButtonWithTimer;
class UIMissionHeader;
class UIMultiplayerMissionPlayers;
class UIMultiVehicleCarsPanels;
class UIObjectiveListElement;
class UIObjectivesTargets;
class UIRewardsPanel;

namespace Garage {
class UICarPanel;
}

// Presents the mission that was selected when it opened, lets the player choose his car, and starts it.
class UIMissionPanel final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIMissionPanel)

public:
    engine::Handle<UIMissionHeader> header;
    engine::Handle<UIObjectiveListElement> objectiveElement;
    engine::Handle<Nembrio::UI::Label> noticeLabel; // why it can't be started
    engine::Handle<engine::SceneObject> nextMissionInfo, beatGhostMissionInfo;

    // The four layouts, and what is in them.
    engine::Handle<engine::SceneObject> singlePanelLeft, generatedPanelLeft, multiPanelLeft,
        multiVehiclePanel;
    engine::Handle<Garage::UICarPanel> singlePlayerCar, generatedPlayerCar, multiPlayerCar;
    engine::Handle<UIRewardsPanel> singleMisionRewards, generatedMisionRewards;
    engine::Handle<UIRewardsPanel> multiMissionRewards, multiVehicleMisionRewards;
    engine::Handle<UIObjectivesTargets> singleMissionObjectiveTarget, generatedMissionObjectivesTargets;
    engine::Handle<UIMultiplayerMissionPlayers> multiMissionPlayers;
    engine::Handle<UIMultiVehicleCarsPanels> multiVehiclesCarsPanls;

    engine::Handle<Nembrio::UI::Button> startMissionButton, startForVideoButton, backButton;
    engine::Handle<UIButtonWithTimer> multiStartMissionButton;
    float baseTimeToStart = 15; // seconds from when enough players have come
    float minTimeToStart = 5;   // seconds that a latecomer gets

    bool isFromJoin = false; // an invitation opened it; until it hides

    // The car that he has chosen, else the one he drives, else his best that the mission allows.
    std::string CarToPlay() const;
    void SelectCarToPlay(const std::string& carStoreType);
    std::vector<std::string> AllowedVehicles() const;
    bool IsCarAllowed(const std::string& car) const;
    bool IsCurrentCarAllowed() const;
    std::string GetBestOwnedAndAllowedCar() const;
    static std::string GetBestCarFromList(const std::vector<std::string>& cars); // empty when he has none
    void SetCarChangeWindowContent();

    bool IsOffering() const { return mission && !isStarting; } // until it closes, or its mission begins
    void AskForSlot();                        // of a joint mission; the master answers through the room
    void SendAway(const std::string& reason); // the key of a text; it closes once he has read that
    void UpdateContent();                     // the car or the players have changed
    double TimeToStart() const { return countdown ? countdown->TimeToStart() : 0; } // seconds

    void StartMissionButtonClick();
    void StartAfterVideoClick();
    void HideOnStart();
    void HoldForStart(bool holds); // of a joint mission, for the blink in which the master names who sets off

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnWillHide() override;
    void OnPatched() override;

private:
    void ShowLayout();
    void ShowCar(Garage::UICarPanel& card);
    void TakeOutOfGarage(const std::string& car);
    void PutBackIntoGarage();
    void PublishCar() const;
    void OfferStart();
    void HandleStartingMultiplayerMission();
    void FollowRefusal(bool hasSlot);
    void StartSelectedMission();
    void AskForStart();
    void CloseWhatIsAbove() const;
    void Notify(const std::string& key); // empty: nothing

    engine::Ref<LotmarkMission> mission; // none while it is hidden
    std::string carToPlay;               // empty until he chooses
    std::string carBefore;               // in the garage, when this one has taken another out
    std::optional<SharedCountdown> countdown;
    int shownSecond = 0;
    std::string refusal;      // the key of why he gets no slot
    float secondsToClose = 0; // after that
    double showedTime = 0;    // on the room's clock
    bool isStarting = false;
    std::optional<double> askedForStart; // real time
    bool isHeld = false;
};

} // namespace Lotmark
