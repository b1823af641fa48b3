/*
 * Ties a message label to the pause menu and the map: opening either hides the elements of the
 * current message, and closing it shows them and starts the message again. Restarting or
 * abandoning the level closes the message.
 */
#include "game/screens/hud/MessageLabelPausable.h"

#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessageLabelPausable) {
    c.Base<MessageLabel>().METHOD(CloseMessage);
}

void MessageLabelPausable::OnCreated() {
    MessageLabel::OnCreated();
    GameplayCommands::PauseMenuShown.Add(this, &MessageLabelPausable::Hide);
    GameplayCommands::PauseMenuHidden.Add(this, &MessageLabelPausable::Show);
    Moment::isMapOpen.Changed.Add(this, [this](bool isOpen) { isOpen ? Hide() : Show(); });
    GameplayCommands::LevelRestarted.Add(this, &MessageLabelPausable::CloseMessage);
    GameplayCommands::LevelAbandoned.Add(this, &MessageLabelPausable::CloseMessage);
}

Routine MessageLabelPausable::DisplayingMessage() {
    PlayEffect();
    // The wait is as long as the effect, so the routine doesn't end before it.
    co_await Seconds(Effect().DurationTime());
}

void MessageLabelPausable::Hide() {
    if (CurrentMessage()) HideMessageElements();
}

void MessageLabelPausable::Show() {
    // A menu may close while there is no message to bring back.
    if (!CurrentMessage()) return;
    HideMessageElements(); // one that came during the pause starts anew too
    ShowMessageElements();
    DisplayMessage();
}

} // namespace Lotmark
