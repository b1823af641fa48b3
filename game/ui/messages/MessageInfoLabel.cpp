/*
 * Adds a header to the base label's drawing of a message, filled from the message when it is a
 * MessageInfo.
 */
#include "game/ui/messages/MessageInfoLabel.h"

#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessageInfoLabel) {
    c.Base<MessageLabel>().FIELD(header);
}

void MessageInfoLabel::ApplyMessage(const Ref<MessageBase>& message) {
    MessageLabel::ApplyMessage(message);
    if (!header) header = GetBelow<Nembrio::UI::Label>(true);
    // The header is written for other kinds too, with default TextParams, because the label is
    // reused.
    Ref<MessageInfo> info = As<MessageInfo>(message);
    (info ? info->header : TextParams()).ShowIn(*header);
}

void MessageInfoLabel::HandleAnimationFinished(const Ref<MessageBase>&) {
    Nembrio::Log::Info("info showed");
}

} // namespace Lotmark
