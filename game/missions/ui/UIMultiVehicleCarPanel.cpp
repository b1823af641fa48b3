/*
 * Shows who sits in each slot of a joint mission, with car, name and side, and at the end which of
 * them won. SetPlayers walks the slots, looks up each player's vehicle and calls UpdateCar before
 * the end or UpdateCarOnFinish at it; both start from the waiting state and fill in the player if
 * there is one. A click on a taken slot goes to the base class. A click on a free one moves the
 * local player there, or opens UIMissionReqNotMetPanel with that move as its follow-up.
 */
#include "game/missions/ui/UIMultiVehicleCarPanel.h"

#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/networking/Networking.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;

namespace Networking = Nembrio::Networking;

DESCRIBE(UIMultiVehicleCarPanel) {
    c.Base<Garage::UICarPanel>().FIELD(carPanel).FIELD(waitingPanel).FIELD(policeBackground);
    c.FIELD(winnerBackground).FIELD(loserBackground).FIELD(robberBackground).FIELD(changingSlotsAvaible);
    c.FIELD(changingCarsAvaible).FIELD(slot).FIELD(ownName);
}

DESCRIBE(UIMultiVehicleCarsPanels) {
    c.Base<Component>().FIELD(carsPanels);
}

void UIMultiVehicleCarPanel::UpdateCar(const std::string& carStoreType, const RoomPlayer& player, Side side) {
    // Resetting first lets an empty player simply return: the slot then shows as waiting, with the
    // former player forgotten.
    SetWaitingForPlayer(side);
    if (!player) return;
    networkPlayer = player;
    isMine = player->actorID() == Networking::myID();
    carPanel->SetActive(true);
    waitingPanel->SetActive(false);
    bool isKnown = VehiclesInfo::ContainsItem(carStoreType); // another player may name anything
    carImage->Object().SetActive(isKnown);
    carIcon->SetEnabled(isKnown);
    if (isKnown) UpdateCar(carStoreType);
    // The name is another player's text, so rich text is off and markup in it shows as written. It
    // is set after the car, so that it stands whatever the base update writes there.
    carName->SetRich(false);
    carName->SetColor(isMine ? ownName : Color::White());
    carName->SetTextDirectly(Multiplayer::NetworkingPlayerExtension::PlayerName(player));
}

void UIMultiVehicleCarPanel::UpdateCarOnFinish(const std::string& carStoreType, const RoomPlayer& player,
                                               std::optional<bool> isWinner) {
    // Side::None keeps the side backgrounds from showing with the result. The call also clears
    // isFinished, so the flag has to be set after it.
    UpdateCar(carStoreType, player, Side::None);
    isFinished = true;
    if (isWinner) (*isWinner ? winnerBackground : loserBackground)->SetActive(true);
}

void UIMultiVehicleCarPanel::SetWaitingForPlayer(Side side) {
    ShowSide(side);
    networkPlayer = nullptr;
    isMine = isFinished = false;
    carPanel->SetActive(false);
    waitingPanel->SetActive(true);
}

// Clears the result backgrounds too, so a panel used again does not keep the last winner or loser.
void UIMultiVehicleCarPanel::ShowSide(Side side) {
    policeBackground->SetActive(side == Side::Police);
    robberBackground->SetActive(side == Side::Robber);
    for (const auto& result : {winnerBackground, loserBackground}) result->SetActive(false);
}

void UIMultiVehicleCarPanel::ChangePlayerSlot() {
    const Ref<LotmarkMission>& mission = SelectedMissionController::Mission();
    // Checked again here because this also runs after a car has been crafted, and the slot may
    // have been taken by then.
    if (mission && !networkPlayer && changingSlotsAvaible)
        MultiplayerMissionManager::ChangePlayerSlot(Networking::myPlayer(), mission->Identifier(), slot);
}

void UIMultiVehicleCarPanel::OnButtonClick() {
    // Nothing reacts once the mission is over, nor does the player's own car while changing cars
    // is off.
    if (isFinished || (isMine && !changingCarsAvaible)) return;
    if (networkPlayer) return UICarPanel::OnButtonClick();

    const Ref<LotmarkMission>& mission = SelectedMissionController::Mission();
    if (!changingSlotsAvaible || !mission) return;
    // With a fitting car the move happens at once; otherwise it is handed on below, to run after
    // the crafting.
    if (mission->AreMultiVehicleRequirementsMet(slot)) return ChangePlayerSlot();
    if (auto panel = Core::UI()->GetWindow<UIMissionReqNotMetPanel>()) {
        panel->Show();
        panel->Populate(mission, slot, {this, &UIMultiVehicleCarPanel::ChangePlayerSlot});
    }
}

namespace {

// False for every slot of a mission without a chase.
bool IsTarget(const LotmarkMission& mission, std::ptrdiff_t slot) {
    auto chase = MissionFacts::Chase(mission);
    return chase && std::ranges::count(chase->targetSlots, Slot(slot)) > 0;
}

// None while the others still play what the local player has given up.
std::optional<bool> HaveTargetsWon(const LotmarkMission& mission, const std::vector<RoomPlayer>& players) {
    auto chase = MissionFacts::Chase(mission);
    // The local result is turned into that of the targets: a target who completes or a chaser who
    // fails means true, the other two cases false. Without a chase, completion gives false and
    // failure true.
    if (!mission.HasGivenUp()) return (chase && chase->IsTarget()) == mission.IsCompleted();
    for (std::ptrdiff_t slot = 0; slot < std::ssize(players); ++slot) {
        constexpr std::string_view hasWon = MultiplayerMissionManager::MissionCompletedProperty;
        // Having given up, the local player can't tell the outcome from his own result, so the
        // first player marked as having completed decides it by his slot.
        if (PlayerProperties::GetCustomData<bool>(players[slot], hasWon)) return IsTarget(mission, slot);
    }
    return std::nullopt;
}

} // namespace

void UIMultiVehicleCarsPanels::SetPlayers(const std::vector<RoomPlayer>& assignedPlayers,
                                          const LotmarkMission& mission, bool isFinish) {
    using enum UIMultiVehicleCarPanel::Side;
    std::optional<bool> haveTargetsWon;
    if (isFinish) haveTargetsWon = HaveTargetsWon(mission, assignedPlayers);
    hasWinner = haveTargetsWon.has_value();

    for (std::ptrdiff_t slot = 0; slot < std::ssize(carsPanels); ++slot) {
        UIMultiVehicleCarPanel& panel = *carsPanels[slot];
        // There may be fewer players than panels; the slots beyond them count as empty.
        RoomPlayer player = slot < std::ssize(assignedPlayers) ? assignedPlayers[slot] : nullptr;
        std::string car = player ? PlayerProperties::GetPlayerMissionVehicleType(player) : "";
        const bool isHunted = IsTarget(mission, slot);
        // Empty slots show as waiting before the end and are hidden at it.
        panel.Object().SetActive(player || !isFinish);
        if (!player || !isFinish) {
            panel.UpdateCar(car, player, !MissionFacts::Chase(mission) ? None : isHunted ? Robber : Police);
        } else {
            const bool hasLeft = mission.HasGivenUp() && IsLocal(player);
            // A slot wins if its side is the winning one. If the targets won, a target compares
            // true with true and wins, a chaser false with true and loses. Without a chase each
            // slot is false, so completion makes all win and failure none. Whoever has given up
            // loses even if his side wins.
            panel.UpdateCarOnFinish(car, player,
                                    hasWinner ? std::optional(isHunted == *haveTargetsWon && !hasLeft)
                                              : std::nullopt);
        }
    }
}

} // namespace Lotmark
