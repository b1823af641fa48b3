/*
 * Shows a warning message when a vehicle enters, and takes it back when the trigger is destroyed.
 */
#include "game/missions/zones/EndGameWarningTrigger.h"

#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(EndGameWarningTrigger) {
    c.Base<VehicleActionTrigger>().FIELD(levelEndZoneWarningLocaleKey);
}

void EndGameWarningTrigger::VehicleEnteredTrigger() {
    warning = Make<MessageBase>();
    warning->SetText(levelEndZoneWarningLocaleKey);
    window = MessagesWindow::Init();
    window->DisplayMessage("warning", warning);
}

void EndGameWarningTrigger::OnDestroyed() {
    // The window is none if nobody has entered, and there is then no message to hide.
    if (window) window->HideMessage(warning);
}

} // namespace Lotmark
