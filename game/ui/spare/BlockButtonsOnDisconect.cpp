/*
 * Switches a list of buttons on or off as the connection state changes. The state is not read at
 * creation, so until the first change the buttons stay as designed.
 */
#include "game/ui/spare/BlockButtonsOnDisconect.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BlockButtonsOnDisconect) {
    c.Base<Component>().FIELD(buttons);
}

void BlockButtonsOnDisconect::OnCreated() {
    Nembrio::Networking::ConnectionStateChangedEvent.Add(
        this, &BlockButtonsOnDisconect::HandleConnectionStateChanged);
}

void BlockButtonsOnDisconect::HandleConnectionStateChanged(Status previousState, Status currentState) {
    Nembrio::Log::InfoFormat("Connection status changed: from {0} to {1}",
                             TextOfValue(ClassOf<Status>(), &previousState),
                             TextOfValue(ClassOf<Status>(), &currentState));
    // Other states change nothing: on the way from NotConnected through any of them to InGame, the
    // buttons stay locked until InGame is reached.
    if (currentState == Status::InGame) UnlockButtons();
    if (currentState == Status::NotConnected) BlockButtons();
}

void BlockButtonsOnDisconect::SetInteractable(bool on) {
    for (const Handle<Nembrio::UI::Button>& button : buttons) {
        // Empty entries in the list are skipped.
        if (button) button->SetInteractable(on);
    }
}

} // namespace Lotmark
