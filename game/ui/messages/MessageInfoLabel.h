/*
 * Declares a message label that also fills a header, by extending the base label's apply step and
 * its end hook.
 */
#pragma once

#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

// Draws a MessageInfo.
class MessageInfoLabel : public MessageLabel {
    DESCRIBED(MessageInfoLabel)

public:
    engine::Handle<Nembrio::UI::Label> header;

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
    void HandleAnimationFinished(const engine::Ref<MessageBase>& message) override;
};

} // namespace Lotmark
