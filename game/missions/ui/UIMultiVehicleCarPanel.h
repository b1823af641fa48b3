#pragma once

#include "engine/base/Color.h"
#include "game/garage/ui/UICarPanel.h"
#include "game/player/profile/RoomPlayer.h"

#include <optional>

namespace Lotmark {

class LotmarkMission;

// One slot of a joint mission in which the players have different roles.
class UIMultiVehicleCarPanel final : public Garage::UICarPanel {
    DESCRIBED(UIMultiVehicleCarPanel)

public:
    enum class Side { None, Police, Robber };

    engine::Handle<engine::SceneObject> carPanel, waitingPanel;
    engine::Handle<engine::SceneObject> policeBackground, robberBackground;
    engine::Handle<engine::SceneObject> winnerBackground, loserBackground; // at the end
    bool changingSlotsAvaible = false;
    bool changingCarsAvaible = true;
    int slot = 0;
    engine::Color ownName = engine::Color::White(); // by which the player finds himself

    using UICarPanel::UpdateCar;
    void UpdateCar(const std::string& carStoreType, const RoomPlayer& player, Side side);
    void UpdateCarOnFinish(const std::string& carStoreType, const RoomPlayer& player,
                           std::optional<bool> isWinner); // none: it is open
    void SetWaitingForPlayer(Side side);
    void ChangePlayerSlot(); // the local player moves here, if it is free
    void OnButtonClick() override;

private:
    void ShowSide(Side side);

    bool isFinished = false;
};

// The slots of such a mission, in their order.
class UIMultiVehicleCarsPanels final : public engine::Component {
    DESCRIBED(UIMultiVehicleCarsPanels)

public:
    std::vector<engine::Handle<UIMultiVehicleCarPanel>> carsPanels;

    void SetPlayers(const std::vector<RoomPlayer>& assignedPlayers, const LotmarkMission& mission,
                    bool isFinish);
    // Which side has won is open at the end for who has given up before the others.
    bool HasWinner() const { return hasWinner; }

private:
    bool hasWinner = false;
};

} // namespace Lotmark
