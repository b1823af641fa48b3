/*
 * Keeps a message on display without a time limit and rewrites its text whenever the source
 * changes.
 */
#include "game/ui/messages/UpdatingMessageLabel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UpdatingMessageLabel) {
    c.Base<MessageLabel>();
}

void UpdatingMessageLabel::ApplyMessage(const Ref<MessageBase>& message) {
    MessageLabel::ApplyMessage(message);
    Ref<UpdatingBase> updating = As<UpdatingBase>(message);
    if (!updating) return;
    following = updating->updatingText->ValueChanged.Add({this, &UpdatingMessageLabel::MessageTextChanged});
}

void UpdatingMessageLabel::DisplayMessage() {
    // The base step is not called, so no routine runs that would end the message.
    Effect().Seek(0.5f); // between its way in and its way out
}

} // namespace Lotmark
