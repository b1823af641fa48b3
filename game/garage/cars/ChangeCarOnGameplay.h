#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// Swaps the player's car for another, where it stands.
class ChangeCarOnGameplay final : public engine::Component {
    DESCRIBED(ChangeCarOnGameplay)

public:
    engine::Handle<Nembrio::UI::Label> carChangeLabel; // of its button
    std::string baseText;                              // keys of texts
    std::string notEnoughSpace;

    void SetCarChangeWindow(); // fills the window with the cars of all garages, and opens it
    static std::vector<std::string> GetAllGarageObjectTypesOrdered();
    void ChangeCar(const std::string& carStoreType);
    static bool CheckForFreeSpace(const std::string& carStoreType);
    static void SwapFor(const std::string& carStoreType); // without room for it there, on the nearest road
    void ResetLabel();

    void OnEnabled() override { ResetLabel(); }

private:
    void SayThatThereIsNoRoom();
};

} // namespace Lotmark
