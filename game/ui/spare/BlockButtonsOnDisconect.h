#pragma once

#include "framework/networking/NetworkingTypes.h"
#include "framework/ui/controls/Button.h"

namespace Lotmark {

// Locks buttons from the loss of the connection until the player is in a game again.
class BlockButtonsOnDisconect final : public engine::Component {
    DESCRIBED(BlockButtonsOnDisconect)

public:
    std::vector<engine::Handle<Nembrio::UI::Button>> buttons;

    void BlockButtons() { SetInteractable(false); }
    void UnlockButtons() { SetInteractable(true); }

    void OnCreated() override;

private:
    using Status = Nembrio::Networking::ConnectionStatus;

    void HandleConnectionStateChanged(Status previousState, Status currentState);
    void SetInteractable(bool on);
};

} // namespace Lotmark
