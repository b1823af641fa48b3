/*
 * Gives a message label its own message and button texts when a milestone message arrives.
 */
#include "game/spare/MilestoneMessage.h"

#include "framework/ui/localization/Label.h"

namespace Milestones {

using namespace engine;

DESCRIBE(MilestoneMessage) {
    c.Base<Lotmark::MessageLabel>().FIELD(button).FIELD(messageText).FIELD(buttonText);
}

void MilestoneMessage::ApplyMessage(const Ref<Lotmark::MessageBase>& message) {
    // The base goes first, so the texts set below replace its own.
    MessageLabel::ApplyMessage(message);
    if (!dynamic_cast<MilestoneMessageBase*>(message.Get())) return;
    Text().SetText(messageText);
    button->SetText(buttonText);
}

} // namespace Milestones
