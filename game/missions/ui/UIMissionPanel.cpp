/*
 * Runs the window that offers a mission: it picks the layout for the mission's kind, settles which
 * car will be played, and starts the mission or says why it can't start. OnWillShow takes the
 * selected mission and resets the state, and UpdateContent then refreshes the car, players,
 * rewards and start button whenever something changes. A single mission loads its level straight
 * from StartSelectedMission. A joint one needs a slot, counts down in OnFrame and then sends a
 * start request to the room. `isStarting` tells OnWillHide whether the player leaves for the
 * mission or gives it up.
 */
#include "game/missions/ui/UIMissionPanel.h"

#include "engine/base/Clock.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Hierarchy.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/InterstitialTimer.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/UICarPanel.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/requirements/VehicleRequirements.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/ObjectiveLabels.h"
#include "game/missions/ui/UIMissionHeader.h"
#include "game/missions/ui/UIMultiVehicleCarPanel.h"
#include "game/missions/ui/UIRewardsPanel.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/missions/UIMultiplayerMissionPlayers.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/rewind/ghosts/GhostUtils.h"
#include "game/screens/menus/UITicketWindow.h"
#include "game/services/analytics/GameReporter.h"
#include "game/store/StoreUtils.h"
#include "game/ui/labels/UIButtonWithTimer.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/ui/windows/UIBackManager.h"

#include <cmath>

namespace Lotmark {

using namespace engine;

namespace Networking = Nembrio::Networking;
using Multiplayer::MultiplayerMessageType;

DESCRIBE(UIMissionPanel) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(header).FIELD(objectiveElement).FIELD(noticeLabel);
    c.FIELD(nextMissionInfo).FIELD(beatGhostMissionInfo);
    c.FIELD(singlePanelLeft).FIELD(generatedPanelLeft).FIELD(multiPanelLeft).FIELD(multiVehiclePanel);
    c.FIELD(singlePlayerCar).FIELD(generatedPlayerCar).FIELD(multiPlayerCar);
    c.FIELD(singleMisionRewards).FIELD(generatedMisionRewards);
    c.FIELD(multiMissionRewards).FIELD(multiVehicleMisionRewards);
    c.FIELD(singleMissionObjectiveTarget).FIELD(generatedMissionObjectivesTargets);
    c.FIELD(multiMissionPlayers).FIELD(multiVehiclesCarsPanls);
    c.FIELD(startMissionButton).FIELD(startForVideoButton).FIELD(multiStartMissionButton).FIELD(backButton);
    c.FIELD(baseTimeToStart).FIELD(minTimeToStart);
    c.METHOD(StartMissionButtonClick).METHOD(StartAfterVideoClick);
}

namespace {

std::string DrivenCar() {
    return Garage::GarageModule::Config()->LastSelectedVehicle();
}

// The level loader finds a mission by its identifier, which a generated one shares with its template.
void PutIntoCatalogue(const Ref<LotmarkMission>& generated) {
    for (Ref<LotmarkMission>& listed : LevelsConfigHelper::GetAllMissions()) {
        if (listed->Identifier() == generated->Identifier()) listed = generated;
    }
}

} // namespace

// Showing and hiding

void UIMissionPanel::OnWillShow() {
    ModalWindow::OnWillShow();
    mission = SelectedMissionController::Mission();
    if (!mission) return;
    showedTime = Networking::timestamp();
    if (mission->Fail()) mission->Reset(); // one that still ran; any other is reset by its start
    if (mission->IsGenerated()) PutIntoCatalogue(mission);

    // What is left from the last showing has to go before CarToPlay is asked, or a car chosen for
    // another mission could win over the one he drives.
    isStarting = false;
    askedForStart.reset();
    carToPlay.clear();
    refusal.clear();
    // CarToPlay may fall back to a car that the mission doesn't allow, when he has none that fits.
    // That one is not put into the garage.
    if (IsCarAllowed(CarToPlay())) TakeOutOfGarage(CarToPlay());
    ShowLayout();
    UpdateContent();
    if (mission->IsMultiplayer()) {
        GameplayState::Instance()->SetMissionCarType(CarToPlay());
        AskForSlot();
    }
    Analytics::GameReporter::LevelOpened(*mission, isFromJoin, CarToPlay());
    // Paired with the Resume in OnWillHide, which runs only if a mission was shown.
    Gameplay::InterstitialTimer::Instance().Pause();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
}

void UIMissionPanel::AskForSlot() {
    // Once he has been refused, no new request goes out until the refusal is cleared.
    if (!IsOffering() || !mission->IsMultiplayer() || !refusal.empty() || application.IsPaused()) return;
    const auto race = As<GeneratedMission>(mission);
    // A mission that isn't generated has no seed and sends -1.
    MultiplayerMissionManager::AskToJoin(mission->Identifier(), race ? race->generationData->seed : -1);
}

void UIMissionPanel::OnWillHide() {
    countdown.reset();
    // Gives the back button and the back action free again, in case the window closes while held.
    HoldForStart(false);
    PutBackIntoGarage();
    if (mission && !isStarting) {
        // Both bounds matter: a clock that lies behind would give negative seconds, and a huge
        // difference wouldn't fit into an int.
        int seconds =
            int(std::clamp(Networking::timestamp() - showedTime, 0.0, 1e9)); // the room may be another
        Analytics::GameReporter::LevelClosed(*mission, isFromJoin, CarToPlay(), seconds);
    }
    isFromJoin = false;
    // Emptying `mission` here makes IsOffering false and turns later calls of UpdateContent into
    // nothing until the next showing.
    if (Ref<LotmarkMission> shown = std::exchange(mission, nullptr)) {
        Gameplay::InterstitialTimer::Instance().Resume();
        // Who leaves for the mission keeps his slot and his mission car; who gives up returns
        // both.
        if (!isStarting) {
            MultiplayerMissionManager::UnregisterPlayer(Networking::myPlayer(), shown->Identifier(), true);
            if (Moment::isGameplay) GameplayState::Instance()->ClearMissionCarType();
        }
    }
    ModalWindow::OnWillHide();
}

void UIMissionPanel::OnPatched() {
    if (mission && !isStarting) ShowLayout();
    UpdateContent();
}

void UIMissionPanel::ShowLayout() {
    using enum MissionFacts::Kind;
    // One kind, one layout: the four comparisons leave a single panel active.
    MissionFacts::Kind kind = MissionFacts::KindOf(*mission);
    singlePanelLeft->SetActive(kind == Career);
    generatedPanelLeft->SetActive(kind == Generated);
    multiPanelLeft->SetActive(kind == Multiplayer);
    multiVehiclePanel->SetActive(kind == MultiVehicle);
    beatGhostMissionInfo->SetActive(mission->IsTimeTrial() && GhostUtils::HasGhost(mission->Identifier()));
    nextMissionInfo->SetActive(MissionFacts::OpensNext(*mission) && !mission->WasCompleted());
    header->SetHeader(*mission);
    objectiveElement->SetObjective(*mission);
}

void UIMissionPanel::UpdateContent() {
    // Callers needn't check whether the window is open; while it is closed or its mission starts,
    // nothing is touched.
    if (!mission || isStarting) return;
    PublishCar();
    switch (MissionFacts::KindOf(*mission)) {
    case MissionFacts::Kind::Career:
        ShowCar(*singlePlayerCar);
        singleMissionObjectiveTarget->SetObjective(*mission);
        singleMisionRewards->SetRewards(*mission);
        break;
    case MissionFacts::Kind::Generated:
        ShowCar(*generatedPlayerCar);
        generatedMissionObjectivesTargets->SetObjective(*mission);
        generatedMisionRewards->SetRewards(*mission);
        break;
    case MissionFacts::Kind::Multiplayer:
        ShowCar(*multiPlayerCar);
        multiMissionPlayers->SetPlayers(
            MultiplayerMissionManager::GetPlayersForMission(mission->Identifier()));
        multiMissionRewards->SetRewards(*mission);
        break;
    case MissionFacts::Kind::MultiVehicle:
        multiVehiclesCarsPanls->SetPlayers(
            MultiplayerMissionManager::GetPlayersForMission(mission->Identifier()), *mission, false);
        multiVehicleMisionRewards->SetRewards(*mission);
        // This layout has no car card to select, so the back button takes that role while he can't
        // start.
        Get<Nembrio::UI::DefaultSelection>()->otherwise = backButton;
        break;
    }
    // Comes last, because it decides on the notice and on the button that is selected first.
    OfferStart();
}

void UIMissionPanel::Notify(const std::string& key) {
    noticeLabel->Object().SetActive(!key.empty());
    if (!key.empty()) noticeLabel->SetText(key);
}

// The car

std::vector<std::string> UIMissionPanel::AllowedVehicles() const {
    std::vector<std::string> required;
    if (mission) required = MissionFacts::RequiredVehicles(*mission);
    // A mission that requires no vehicle allows every type the garage knows.
    return required.empty() ? Garage::GarageConfigNode::GetAllGarageObjectTypes() : required;
}

bool UIMissionPanel::IsCarAllowed(const std::string& car) const {
    return std::ranges::count(AllowedVehicles(), car) > 0;
}

bool UIMissionPanel::IsCurrentCarAllowed() const {
    return IsCarAllowed(DrivenCar());
}

std::string UIMissionPanel::GetBestCarFromList(const std::vector<std::string>& cars) {
    // A higher index in the garage counts as the better car: of two available ones at 1 and 4, the
    // one at 4 wins.
    auto rank = Garage::GarageConfigNode::GetIndexOfGarageObjectKey;
    std::string best;
    for (const std::string& car : cars) {
        if (Garage::GarageUtils::IsCarAvailable(car) && (best.empty() || rank(car) > rank(best))) best = car;
    }
    return best;
}

std::string UIMissionPanel::GetBestOwnedAndAllowedCar() const {
    std::string best = GetBestCarFromList(AllowedVehicles());
    // May return a car that the mission doesn't allow, so check with IsCarAllowed before relying
    // on it.
    return best.empty() ? DrivenCar() : best;
}

std::string UIMissionPanel::CarToPlay() const {
    // A lent vehicle goes before everything else, even before his own choice, and a lesson keeps
    // him in the car he drives.
    if (std::string lent = mission ? MissionFacts::LentVehicle(*mission) : ""; !lent.empty()) return lent;
    if (Moment::IsLesson()) return DrivenCar();
    // A choice counts only while the mission allows it; otherwise the car he drives is tried next.
    if (IsCarAllowed(carToPlay)) return carToPlay;
    return IsCurrentCarAllowed() ? DrivenCar() : GetBestOwnedAndAllowedCar();
}

void UIMissionPanel::SelectCarToPlay(const std::string& carStoreType) {
    Nembrio::Log::Info("Car to play selected");
    carToPlay = carStoreType;
    // The garage has to know the new car before UpdateContent, because the requirements checked
    // there look at the garage.
    if (mission) TakeOutOfGarage(carStoreType);
    UpdateContent();
}

// A requirement on the type asks the garage which car it is.
void UIMissionPanel::TakeOutOfGarage(const std::string& car) {
    if (!MissionFacts::Requirement<CarTypeRequirement>(*mission)) return;
    // Only the first car is remembered. Whoever drives one car and then tries two others gets the
    // first one back, not the second.
    if (carBefore.empty()) carBefore = DrivenCar();
    Garage::GarageModule::Config()->SetLastSelectedVehicle(car);
}

void UIMissionPanel::PutBackIntoGarage() {
    // The exchange forgets the car, so hiding twice puts it back once. When the mission starts,
    // the car taken out stays selected, as its level needs it.
    const std::string car = std::exchange(carBefore, "");
    if (!isStarting && !car.empty()) Garage::GarageModule::Config()->SetLastSelectedVehicle(car);
}

void UIMissionPanel::SetCarChangeWindowContent() {
    if (auto window = Core::UI()->GetWindow<UICarChangeWindow>())
        window->UpdateContent(AllowedVehicles(), {this, &UIMissionPanel::SelectCarToPlay}, mission, false);
}

void UIMissionPanel::ShowCar(Garage::UICarPanel& card) {
    card.isMine = true;
    card.UpdateCar(CarToPlay());
    // A lent vehicle leaves nothing to choose: the card can't be pressed and its sign for changing
    // is hidden.
    bool hasChoice = MissionFacts::LentVehicle(*mission).empty();
    Handle<Nembrio::UI::Button> choice = card.Get<Nembrio::UI::Button>();
    choice->SetEnabled(hasChoice);
    Get<Nembrio::UI::DefaultSelection>()->otherwise = choice; // while he can't start
    card.Object().Child("Change")->SetActive(hasChoice);
}

void UIMissionPanel::PublishCar() const {
    RoomPlayer me = Networking::myPlayer();
    if (!me || Moment::IsLesson()) return;
    // UpdateContent comes here at every change of car or players, so the room is written to only
    // when the car really differs.
    if (std::string car = CarToPlay(); PlayerProperties::GetPlayerMissionVehicleType(me) != car)
        PlayerProperties::SetCustomData(me, PlayerProperties::PlayerMissionVehiclePropertyKey(), car);
}

// The start

void UIMissionPanel::OfferStart() {
    // Exactly one of the three buttons shows: the joint one for a joint mission, otherwise the
    // normal start while attempts are left and the video once they are used up.
    bool isJoint = mission->IsMultiplayer(), hasAttempt = mission->CheckAttempts();
    startMissionButton->Object().SetActive(!isJoint && hasAttempt);
    startForVideoButton->Object().SetActive(!isJoint && !hasAttempt);
    multiStartMissionButton->Object().SetActive(isJoint);
    Get<Nembrio::UI::DefaultSelection>()->first = isJoint      ? multiStartMissionButton->button
                                                  : hasAttempt ? startMissionButton
                                                               : startForVideoButton;
    // Written first, so that a reason against starting can replace it below. If he can start, the
    // attempts stay on show.
    MissionFacts::ShowAttemptsLeft(*noticeLabel, *mission);
    if (isJoint) return HandleStartingMultiplayerMission();
    // Out of attempts, the video button is the offer, and no other reason is given.
    if (!hasAttempt) return;

    // These two don't watch the garage, and are asked anew.
    bool hasCar = mission->AreVehicleRequirementsMet(), hasType = mission->AreCarTypeRequirementsMet();
    bool isOpen = mission->IsGenerated() || mission->IsUnlocked();
    bool canStart = isOpen && mission->CanBeStarted();
    startMissionButton->SetInteractable(canStart);
    if (canStart) return;
    // The text about renting fits only if each allowed car is one for rent; a single other car
    // among them leads to the general text.
    const bool isForRent = std::ranges::all_of(
        AllowedVehicles(), [](const std::string& car) { return Garage::GarageUtils::IsCarForRent(car); });
    // The first reason that applies wins: a locked mission is named before anything about cars,
    // and a fitting car means that something else stands in the way.
    Notify(!isOpen             ? "missions.locked"
           : hasCar && hasType ? "missions.notNow"
           : isForRent         ? "missions.truckForRent"
                               : "missions.otherCar");
}

void UIMissionPanel::HandleStartingMultiplayerMission() {
    // A negative slot means that he has none.
    bool hasSlot = MultiplayerMissionManager::SlotOf(Networking::myPlayer(), mission->Identifier()) >= 0;
    FollowRefusal(hasSlot);
    bool isReady = hasSlot && mission->AreRequirementsCompleted();
    // While a start request waits for its answer, the button can't be pressed again.
    multiStartMissionButton->SetInteractable(isReady && !askedForStart);
    if (!isReady) {
        // Losing readiness drops both the request and the countdown, so that a fresh countdown
        // begins once the mission is ready again.
        askedForStart.reset();
        if (countdown) Nembrio::Log::Info("The countdown of the joint mission stops");
        countdown.reset();
        // A joint mission needs a PlayerCountRequirement, since its minimum is read directly. With
        // 3 players required and 1 assigned, 2 are missing, and the button shows that number.
        int missing = MissionFacts::Requirement<PlayerCountRequirement>(*mission)->minPlayers -
                      MultiplayerMissionManager::PlayersAssignedForMission(mission->Identifier());
        const bool isAlone = Networking::players().size() < 2;
        const bool hasRoles = MissionFacts::KindOf(*mission) == MissionFacts::Kind::MultiVehicle;
        // Being a player in a room isn't enough: playing offline although there is a multiplayer
        // address counts as no connection too.
        const bool hasRoom = Networking::myPlayer() &&
                             !(Moment::PlaysOffline() && Multiplayer::MultiplayerModule::HasAddress());
        if (missing > 0 && refusal.empty())
            multiStartMissionButton->UpdateTimer(0, missing);
        else
            multiStartMissionButton->label->SetText("missions.start");
        // The order goes from the most basic obstacle to the most particular. Without a slot and
        // without a refusal the key is empty, so the notice hides while the answer is awaited.
        Notify(!hasRoom      ? "missions.noConnection"
               : !hasSlot    ? refusal
               : isAlone     ? "missions.nobodyToInvite"
               : missing > 0 ? "missions.invited"
               : hasRoles    ? "joint.noRobber"
                             : "missions.otherCar");
    } else if (!countdown && !askedForStart) {
        Nembrio::Log::Info("The countdown of the joint mission starts");
        // The start time lives in a room property that carries the mission's identifier, so
        // players of the same mission follow one countdown.
        countdown.emplace(Multiplayer::MultiplayerUtils::MissionStartTimeProperty(mission->Identifier()),
                          minTimeToStart, baseTimeToStart);
        // No running countdown shows 0, so the first frame is sure to write the button's text.
        shownSecond = 0;
    }
}

// A slot may have come free before his request reached the master; then he stays after all.
void UIMissionPanel::FollowRefusal(bool hasSlot) {
    if (hasSlot) return refusal.clear();
    // A refusal that already stands isn't announced again, which would start its closing time anew
    // at each update and keep the window open.
    if (!refusal.empty()) return;
    if (std::string reason = MultiplayerMissionManager::Refusal(*mission); !reason.empty()) SendAway(reason);
}

void UIMissionPanel::SendAway(const std::string& reason) {
    constexpr float timeToRead = 3; // seconds
    refusal = reason;
    // OnFrame counts this down and then hides the window, unless a slot clears the refusal before
    // that.
    secondsToClose = timeToRead;
    Notify(reason);
}

void UIMissionPanel::OnFrame() {
    // The time is counted down only while a refusal stands, as the conditions before it cut the
    // expression short.
    if (mission && !refusal.empty() && (secondsToClose -= FrameTime()) <= 0) {
        refusal.clear();
        return Hide();
    }
    constexpr double patience = 5; // seconds, for an answer; the master may have gone
    // While the start is held, the answer is on its way and patience doesn't apply. Otherwise the
    // request lapses after 5 seconds, and UpdateContent begins a new countdown if the mission is
    // still ready.
    if (!isHeld && askedForStart && Clock::RealTime() - *askedForStart > patience) {
        askedForStart.reset();
        UpdateContent();
    }
    if (!countdown) return;
    countdown->Follow();
    if (TimeToStart() <= 0) return StartSelectedMission();
    // Rounded up, so 4.2 seconds show as 5, and capped at the base time, 15 by default. The button
    // is rewritten only when the whole second changes.
    int second = int(std::ceil(std::min<double>(TimeToStart(), baseTimeToStart)));
    if (std::exchange(shownSecond, second) != second) multiStartMissionButton->UpdateTimer(float(second), 0);
}

void UIMissionPanel::StartMissionButtonClick() {
    StartSelectedMission();
}

void UIMissionPanel::StartAfterVideoClick() {
    // Holds on to the mission the video was for. The attempt goes to that one even if the window
    // has closed or shows another by then, but a start follows only if it is still on show.
    auto start = [this, wanted = mission] {
        wanted->AddAttempt();
        if (wanted == mission) StartSelectedMission();
    };
    if (mission && !Shop::StoreUtils::TryBuyingForVideo(LevelsConfigHelper::Current().config->videoVariantKey,
                                                        {this, start}))
        Notify("adverts.failed");
}

void UIMissionPanel::StartSelectedMission() {
    // Hiding empties `mission`, so this reference is what the lines after HideOnStart work with.
    Ref<LotmarkMission> starting = mission;
    if (!starting || !Moment::isGameplay) return;
    // Has to go before the early returns below; a countdown left at zero would make OnFrame start
    // again in every frame.
    countdown.reset();
    if (starting->IsMultiplayer() && !Networking::myPlayer()) return Notify("missions.noConnection");

    starting->timeBeforeStart = float(Networking::timestamp() - showedTime);
    // A joint mission only asks here and leaves the window open; HideOnStart is for when it really
    // begins.
    if (starting->IsMultiplayer()) return AskForStart();
    HideOnStart();
    if (starting->IsGenerated()) PutIntoCatalogue(starting); // a newer one may have taken its place
    GameplayState::LoadLevel(starting->Identifier());
}

void UIMissionPanel::AskForStart() {
    // Starts the patience that OnFrame measures, and keeps HandleStartingMultiplayerMission from
    // beginning another countdown meanwhile.
    askedForStart = Clock::RealTime();
    Networking::SendMessage(Networking::NetworkTargets::All, true,
                            MultiplayerMessageType::StartMissionMessage, mission->Identifier());
}

void UIMissionPanel::HoldForStart(bool holds) {
    // Letting go also drops a waiting request, even if nothing was held.
    if (!holds) askedForStart.reset();
    // Without a mission there is nothing to hold, and a repeated call changes nothing. The check
    // for the mission comes first, so that a refused hold doesn't mark the window as held.
    if ((holds && !mission) || std::exchange(isHeld, holds) == holds) return;
    UIBackManager::EnableBack(!holds);
    backButton->SetInteractable(!holds);
}

void UIMissionPanel::HideOnStart() {
    // `isStarting` has to be set before Hide, because OnWillHide reads it to keep the slot and the
    // car. A second call ends here.
    if (!mission || std::exchange(isStarting, true)) return;
    // Asked before Hide, since CarToPlay needs the mission that hiding takes away.
    GameplayState::Instance()->SetMissionCarType(CarToPlay());

    if (mission->IsMultiplayer()) CloseWhatIsAbove();
    Hide();
}

// A joint mission starts also while he chooses a car, shops, opens a crate or looks at another player.
void UIMissionPanel::CloseWhatIsAbove() const {
    if (auto ticket = Core::UI()->GetWindow<UITicketWindow>()) ticket->Postpone();
    for (const Handle<Nembrio::UI::ModalWindow>& window :
         Core::UI()->GetWindows<Nembrio::UI::ModalWindow>()) {
        // A window that still waits in the queue counts as up as well, or it would open over the
        // mission later.
        const bool isUp = !window->IsHidden() || window->IsRegisteredInShowQueue();
        if (!isUp || window.Get() == this) continue;
        // The request is cancelled as well as the window hidden, so that a queued one doesn't come
        // back.
        ParentHierarchy()->CancelShowRequest(*window);
        window->HideWithoutTransition();
    }
}

} // namespace Lotmark
