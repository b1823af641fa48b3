#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Swaps the player's car for another of his own, where it stands.
class ChangeCarOnGameplay final : public engine::Component {
    DESCRIBED(ChangeCarOnGameplay)

public:
    engine::Handle<Nembrio::UI::Label> carChangeLabel; // of its button
    std::string baseText;                              // keys of texts
    std::string notEnoughSpace;
    std::string layer = "Default"; // of what can be in the way

    void SetCarChangeWindow(); // fills the window with the cars of all garages, and opens it
    static std::vector<std::string> GetAllGarageObjectTypesOrdered();
    void ChangeCar(const std::string& carStoreType);
    bool CheckForFreeSpace(const std::string& carStoreType) const { return HasRoomFor(carStoreType, layer); }
    static bool HasRoomFor(const std::string& carStoreType, const std::string& obstacleLayer);
    static void SwapFor(const std::string& carStoreType); // whether there is room or not
    void ResetLabel();

    void OnEnabled() override { ResetLabel(); }

private:
    void SayThatThereIsNoRoom();
};

} // namespace Lotmark
